# A card is dealt or turned.
sox -n "$1" synth 0.11 pinknoise bandpass 3200 2400 fade h 0.015 0.11 0.08 gain -n -9
