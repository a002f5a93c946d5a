# A prize goes over to the player: a hand takes it, then chip after chip arrives for four seconds, ever higher, and a
# chord tells the last one.
sox -n clink.wav synth 0.08 sine 3100 sine 4650 sine 6200 remix - fade h 0 0.08 0.075 gain -n -13
pour=()
for chip in 0 1 2 3; do
  sox clink.wav "hand$chip.wav" speed "0.7$chip" pad "0.0$((chip * 2))"
  pour+=("hand$chip.wav")
done
for chip in $(seq 0 30); do
  sox clink.wav "$chip.wav" speed "$(awk "BEGIN { print 0.85 + $chip * 0.012 + $chip * 7 % 5 * 0.02 }")" \
    pad "$(awk "BEGIN { print 0.75 + $chip * 0.105 }")"
  pour+=("$chip.wav")
done
sox -c 4 -n chord.wav synth 0.9 pluck C5 pluck E5 pluck G5 pluck C6 delay 0 0.05 0.1 0.15 remix - fade 0 1 0.4 gain -n -8 pad 4
sox -m "${pour[@]}" chips.wav gain -n -6
sox -m chips.wav chord.wav "$1" gain -n -5
