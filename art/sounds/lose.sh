# Three falling notes.
sox -c 3 -n "$1" synth 0.8 triangle G4 triangle Eb4 triangle C4 fade h 0.004 0.8 0.5 delay 0 0.16 0.32 remix - gain -n -8
