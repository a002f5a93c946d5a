# A pawn is home: up to the octave.
sox -c 3 -n "$1" synth 0.5 pluck C5 pluck G5 pluck C6 delay 0 0.11 0.22 remix - fade 0 0.72 0.2 gain -n -7
