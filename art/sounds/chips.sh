# Three chips fall on one another.
sox -n clink.wav synth 0.09 sine 3100 sine 4650 sine 6200 remix - fade h 0 0.09 0.085 gain -n -8
sox clink.wav higher.wav speed 1.13
sox clink.wav lower.wav speed 0.94
sox clink.wav higher.wav lower.wav clink.wav "$1" gain -6
