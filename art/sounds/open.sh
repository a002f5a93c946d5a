# A game opens: a soft rush of air that rises into a note.
sox -n air.wav synth 0.45 pinknoise bandpass 1400 1200 fade t 0.3 0.45 0.15 gain -n -12
sox -n note.wav synth 0.35 sine 520:1040 fade h 0.05 0.35 0.25 gain -n -12 pad 0.2
sox -m air.wav note.wav "$1" gain -n -9
