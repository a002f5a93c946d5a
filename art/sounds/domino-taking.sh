# Somebody has to take a tile: three steps down to the stock.
sox -c 3 -n "$1" synth 0.16 triangle A4 triangle F4 triangle D4 delay 0 0.1 0.2 remix - fade h 0.004 0.36 0.16 gain -n -12
