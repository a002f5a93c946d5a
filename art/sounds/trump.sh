# Somebody takes the trump: two firm steps up.
sox -c 2 -n "$1" synth 0.34 triangle D4 triangle A4 delay 0 0.1 remix - fade h 0.004 0.42 0.3 gain -n -10
