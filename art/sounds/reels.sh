# Small reels run past their pawl, round and round: it joins without a seam.
sox -n pawl.wav synth 0.03 triangle 760 synth 0.03 pinknoise mix 0 fade h 0.001 0.03 0.027 gain -n -10
ticks=()
for tick in 0 1 2 3 4 5 6 7; do
  sox pawl.wav "$tick.wav" speed "$(awk "BEGIN { print 1 + $tick % 3 * 0.06 }")" pad "$(awk "BEGIN { print $tick * 0.06 }")"
  ticks+=("$tick.wav")
done
sox -m "${ticks[@]}" all.wav pad 0 0.5
sox all.wav "$1" trim 0 0.48 gain -n -14
