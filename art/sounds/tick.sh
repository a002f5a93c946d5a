# Time runs out: one tick of the clock.
sox -n "$1" synth 0.03 triangle 2200 fade h 0.001 0.03 0.028 gain -7
