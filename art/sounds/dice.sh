# Dice roll over the board and come to rest.
sox -n knock.wav synth 0.045 brownnoise bandpass 900 700 fade h 0 0.045 0.04 gain -n -5
sox knock.wav light.wav speed 1.3 pad 0 0.05
sox knock.wav heavy.wav speed 0.85 pad 0 0.03
sox knock.wav light.wav heavy.wav light.wav knock.wav heavy.wav knock.wav "$1"
