# A ladder's eighth step: each sounds higher than the last.
sox -n "$1" synth 0.4 pluck E6 fade h 0 0.4 0.3 gain -n -10
