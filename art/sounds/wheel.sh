# A prize wheel is pushed and gathers speed. Its pegs are heard one by one: peg.sh.
sox -n air.wav synth 0.9 pinknoise bandpass 700 600 fade t 0.12 0.9 0.7 gain -n -10
sox -n rise.wav synth 0.4 sine 180:520 fade h 0.05 0.4 0.3 gain -n -14
sox -m air.wav rise.wav "$1" gain -n -9
