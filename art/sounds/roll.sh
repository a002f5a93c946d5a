# A ball runs round the rim of a roulette wheel for five seconds, ever slower, then jumps from pocket to pocket and stays.
sox -n rim.wav synth 5.4 brownnoise highpass 350 lowpass 2600 tremolo 7 55 fade t 0.25 5.4 1.6 gain -n -13
sox -n click.wav synth 0.05 triangle 2300 synth 0.05 pinknoise mix 0 fade h 0 0.05 0.045 gain -n -8
jumps=()
at=(5.1 5.32 5.5 5.74 5.9 6.12 6.5)
for jump in 0 1 2 3 4 5 6; do
  sox click.wav "$jump.wav" speed "$(awk "BEGIN { print 1.15 - $jump * 0.05 }")" pad "${at[$jump]}"
  jumps+=("$jump.wav")
done
sox -m rim.wav "${jumps[@]}" "$1" gain -n -9
