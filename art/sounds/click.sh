# A button: short and round.
sox -n "$1" synth 0.05 sine 1400:700 fade h 0 0.05 0.045 gain -8
