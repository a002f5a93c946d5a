# A card slides over the cloth.
sox -n "$1" synth 0.16 pinknoise bandpass 2300 1500 fade h 0.05 0.16 0.09 gain -n -10
