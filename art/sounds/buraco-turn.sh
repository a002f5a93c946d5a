# My turn: two knocks on wood, the second one higher.
sox -c 2 -n "$1" synth 0.2 triangle D5 triangle A5 delay 0 0.11 remix - fade h 0.002 0.31 0.25 gain -n -9
