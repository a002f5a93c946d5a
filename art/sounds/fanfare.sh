# The big prize: a rising call and a full chord.
sox -c 3 -n call.wav synth 0.16 triangle G4 triangle C5 triangle E5 fade h 0.004 0.16 0.03 delay 0 0.15 0.3 remix - gain -n -10
sox -n chord.wav synth 1.3 triangle C5 triangle E5 triangle G5 triangle C6 remix - tremolo 6 20 fade h 0.01 1.3 0.9 gain -n -8 pad 0.46
sox -m call.wav chord.wav "$1" gain -n -8
