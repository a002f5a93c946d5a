# The trump card changes hands: a note down, a note up, and the card.
sox -c 2 -n tones.wav synth 0.24 triangle A4 triangle E5 delay 0 0.12 remix - fade h 0.004 0.36 0.24 gain -n -10
sox -n card.wav synth 0.11 pinknoise bandpass 3200 2400 fade h 0.015 0.11 0.08 gain -n -12
sox -m tones.wav card.wav "$1" gain -n -9
