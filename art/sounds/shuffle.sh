# The cards are shuffled for a new round: a quick riffle.
for i in 0 1 2 3 4 5 6 7 8 9; do
  sox -n "card$i.wav" synth 0.035 pinknoise bandpass $((2600 + i * 90)) 1800 fade h 0.004 0.035 0.025 gain -n -12 pad "0.$((i * 4 / 10))$((i * 4 % 10))" 0
done
sox -m card?.wav riffle.wav gain -n -10
sox riffle.wav riffle.wav "$1" gain -n -11
