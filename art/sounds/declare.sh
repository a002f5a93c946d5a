# Cards are declared: three notes one after the other.
sox -c 3 -n "$1" synth 0.3 triangle G4 triangle B4 triangle D5 delay 0 0.08 0.16 remix - fade h 0.004 0.45 0.3 gain -n -10
