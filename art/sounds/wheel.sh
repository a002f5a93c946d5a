# A prize wheel: three seconds of its pointer on the pegs, ever slower.
sox -n peg.wav synth 0.035 triangle 1500 synth 0.035 brownnoise mix 0 fade h 0 0.035 0.032 gain -n -8
turns=() wait=0.026
for peg in $(seq 1 32); do
  sox peg.wav "$peg.wav" pad 0 "$wait"
  turns+=("$peg.wav")
  wait=$(awk "BEGIN { print $wait * 1.048 }")
done
sox "${turns[@]}" "$1" gain -n -9
