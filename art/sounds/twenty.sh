# King and horse of a suit: a guitar's short run up.
sox -c 4 -n "$1" synth 0.5 pluck E4 pluck G4 pluck B4 pluck E5 delay 0 0.08 0.16 0.24 remix - fade h 0.004 0.74 0.4 gain -n -8
