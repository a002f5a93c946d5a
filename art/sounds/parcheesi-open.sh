# The way is free again: the fifth, broken upwards.
sox -c 3 -n "$1" synth 0.35 pluck C4 pluck G4 pluck C5 delay 0 0.1 0.2 remix - fade 0 0.55 0.2 gain -n -8
