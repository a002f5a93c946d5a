# A domino tile is drawn out of the stock: it slides, and stands up.
sox -n slide.wav synth 0.12 pinknoise bandpass 1500 900 fade h 0.05 0.12 0.04 gain -n -16
sox -n stand.wav synth 0.06 sine 620-480 fade h 0 0.06 0.055 gain -n -11 pad 0.11
sox -m slide.wav stand.wav "$1" gain -n -9
