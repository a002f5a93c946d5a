# Somebody goes out: the last card is slapped down, and a short call follows.
sox -n slap.wav synth 0.09 brownnoise bandpass 700 900 fade h 0.001 0.09 0.08 gain -n -6
sox -c 3 -n call.wav synth 0.3 triangle C5 triangle G5 triangle C6 delay 0 0.1 0.2 remix - fade h 0.004 0.5 0.3 gain -n -10 pad 0.1
sox -m slap.wav call.wav "$1" gain -n -7
