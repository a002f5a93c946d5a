# The winners' seats sparkle: a rocket bursts, and its sparks fall.
sox -n burst.wav synth 0.35 pinknoise lowpass 2400 fade h 0.004 0.35 0.33 gain -n -8
sparks=()
for i in 1 2 3 4 5 6 7 8 9; do
  sox -n "$i.wav" synth 0.12 sine $((4200 - i * 230 + i * 7 % 4 * 310)) fade h 0.001 0.12 0.11 gain -n -16 pad "$(awk "BEGIN { print 0.06 + $i * 0.08 }")"
  sparks+=("$i.wav")
done
sox -m burst.wav "${sparks[@]}" "$1" gain -n -8
