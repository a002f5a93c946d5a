# … a little lower.
sox -n slide.wav synth 0.12 pinknoise bandpass 1350 810 fade h 0.05 0.12 0.04 gain -n -16
sox -n stand.wav synth 0.06 sine 558-432 fade h 0 0.06 0.055 gain -n -11 pad 0.11
sox -m slide.wav stand.wav "$1" gain -n -9
