# King and queen of trumps, the first of them: a call that waits for its answer.
sox -c 3 -n "$1" synth 0.34 triangle C5 triangle E5 triangle G5 delay 0 0.13 0.26 remix - fade h 0.004 0.59 0.32 gain -n -8
