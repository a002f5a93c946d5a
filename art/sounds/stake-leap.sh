# The stake leaps from the lowest to the dearest, or back: a quick run up that asks for a second look.
sox -c 3 -n "$1" synth 0.4 triangle C5 triangle G5 triangle C6 fade h 0.003 0.4 0.36 delay 0 0.06 0.12 remix - gain -n -10
