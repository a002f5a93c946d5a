# A prize wheel: its pointer snaps over a peg.
sox -n "$1" synth 0.035 triangle 1500 synth 0.035 brownnoise mix 0 fade h 0 0.035 0.032 highpass 120 gain -n -6
