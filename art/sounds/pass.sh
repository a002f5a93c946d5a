# Somebody passes: a knock on the table.
sox -n "$1" synth 0.09 sine 190-120 fade h 0.002 0.09 0.07 gain -n -9
