# My turn at dominoes: two light knocks.
sox -n knock.wav synth 0.07 triangle 700-560 fade h 0.002 0.07 0.06 gain -n -12
sox knock.wav higher.wav speed 1.33 pad 0.06
sox knock.wav higher.wav "$1"
