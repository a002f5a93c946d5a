# Three falling notes.
sox -c 3 -n "$1" synth 0.8 triangle G4 triangle Eb4 triangle C4 delay 0 0.16 0.32 remix - fade 0 1 0.5 gain -n -8
