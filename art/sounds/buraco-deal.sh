# Eleven cards are dealt, ten a second.
sox -n card.wav synth 0.09 pinknoise bandpass 2700 1900 fade h 0.015 0.09 0.06 gain -n -12
cards=()
for i in 0 1 2 3 4 5 6 7 8 9 10; do
  sox card.wav "$i.wav" speed "$(awk "BEGIN { print 0.92 + $i * 3 % 5 * 0.04 }")" pad "$(awk "BEGIN { print $i / 10 }")"
  cards+=("$i.wav")
done
sox -m "${cards[@]}" "$1" gain -n -11
