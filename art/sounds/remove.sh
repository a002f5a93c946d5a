# Something is thrown away: a falling whistle and a thud.
sox -n fall.wav synth 0.22 sine 900:260 fade h 0.01 0.22 0.08 gain -n -12
sox -n thud.wav synth 0.12 sine 110:60 fade h 0 0.12 0.11 gain -n -6 pad 0.2
sox -m fall.wav thud.wav "$1" gain -n -8
