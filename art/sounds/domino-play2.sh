# … a little higher.
sox -n knock.wav synth 0.09 sine 462-286 fade h 0 0.09 0.085 gain -n -8
sox -n click.wav synth 0.03 pinknoise bandpass 2860 1980 fade h 0 0.03 0.028 gain -n -12
sox -m knock.wav click.wav "$1" gain -n -7
