# A pawn leaves its nest: two steps up.
sox -c 2 -n "$1" synth 0.35 pluck G4 pluck D5 delay 0 0.12 remix - fade 0 0.47 0.2 gain -n -7
