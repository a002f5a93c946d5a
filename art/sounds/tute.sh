# Four kings: a call of trumpets, and a chord that stays.
sox -c 4 -n call.wav synth 0.15 triangle E4 triangle E4 triangle G#4 triangle B4 fade h 0.004 0.15 0.03 delay 0 0.15 0.3 0.45 remix - gain -n -10
sox -n chord.wav synth 1.5 triangle E4 triangle G#4 triangle B4 triangle E5 remix - tremolo 6 20 fade h 0.01 1.5 1 gain -n -8 pad 0.6
sox -m call.wav chord.wav "$1" gain -n -9
