# Something was refused: two low notes.
sox -c 2 -n "$1" synth 0.12 triangle A3 triangle F3 fade h 0.004 0.12 0.03 delay 0 0.13 remix - gain -n -9
