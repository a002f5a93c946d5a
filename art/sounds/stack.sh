# A large bet: two stacks of chips are pushed forward.
sox -n clink.wav synth 0.09 sine 2900 sine 4350 sine 5800 remix - fade h 0 0.09 0.085 gain -n -9
stack=()
for chip in 0 1 2 3 4 5 6; do
  sox clink.wav "$chip.wav" speed "$(awk "BEGIN { print 0.88 + $chip * 5 % 7 * 0.04 }")" pad "0.$((chip * 34 + 100))"
  stack+=("$chip.wav")
done
sox -m "${stack[@]}" all.wav gain -n -9
sox all.wav "$1" trim 0.1
