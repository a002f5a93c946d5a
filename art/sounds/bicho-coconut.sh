# A coconut drops, cracks, and shows its number.
sox -n knock.wav synth 0.09 triangle 420:300 synth 0.09 brownnoise mix 30 fade h 0 0.09 0.085 gain -n -5
sox -n crack.wav synth 0.07 whitenoise bandpass 2600 1800 fade h 0 0.07 0.065 gain -n -8 pad 0.42
sox -c 2 -n bell.wav synth 0.5 sine G5 sine D6 delay 0 0.06 remix - fade h 0 0.5 0.45 gain -n -12 pad 0.5
sox -m knock.wav crack.wav bell.wav "$1" gain -n -6
