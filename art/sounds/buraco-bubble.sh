# Somebody says something: a bubble pops up.
sox -n "$1" synth 0.1 sine 380:820 fade h 0.008 0.1 0.05 gain -n -13
