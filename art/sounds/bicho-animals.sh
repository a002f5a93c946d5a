# Back to the animals: the same air, falling, and a bird.
sox -n air.wav synth 0.9 pinknoise bandpass 900 700 fade t 0.25 0.9 0.5 gain -n -16
sox -n call.wav synth 0.12 sine 1900:2700 fade h 0.01 0.12 0.06 gain -n -13
sox call.wav second.wav pad 0.62
sox call.wav first.wav pad 0.45
sox -m air.wav first.wav second.wav "$1" gain -n -10
