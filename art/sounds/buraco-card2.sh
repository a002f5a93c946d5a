# Another card slides over the cloth, and its corner snaps down.
sox -n slide.wav synth 0.12 pinknoise bandpass 2900 1700 fade h 0.04 0.12 0.06 gain -n -12
sox -n snap.wav synth 0.03 brownnoise highpass 900 fade h 0.001 0.03 0.026 gain -n -12 pad 0.1
sox -m slide.wav snap.wav "$1" gain -n -10
