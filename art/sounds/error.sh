# Something was refused: two low notes.
sox -c 2 -n "$1" synth 0.12 triangle A3 triangle F3 delay 0 0.13 remix - fade 0 0.25 0.04 gain -n -9
