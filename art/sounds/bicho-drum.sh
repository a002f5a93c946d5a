# Off to the drum: it begins to turn, and the balls in it rattle.
sox -n air.wav synth 1.3 pinknoise bandpass 500 500 fade t 0.5 1.3 0.5 gain -n -14
sox -n ball.wav synth 0.03 triangle 1500 fade h 0 0.03 0.028 gain -n -9
balls=()
for at in 0.35 0.47 0.55 0.66 0.71 0.82 0.88 0.99 1.05 1.13; do
  sox ball.wav "$at.wav" speed "$(awk "BEGIN { print 0.8 + ($at * 100) % 7 / 12 }")" pad "$at"
  balls+=("$at.wav")
done
sox -m air.wav "${balls[@]}" "$1" gain -n -9
