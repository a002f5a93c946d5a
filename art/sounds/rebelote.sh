# The other one of them: the answer, a step higher, and home.
sox -c 4 -n "$1" synth 0.34 triangle G5 triangle E5 triangle G5 triangle C6 delay 0 0.11 0.22 0.34 remix - fade h 0.004 0.67 0.36 gain -n -8
