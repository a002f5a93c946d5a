# A message or a friend arrives: two soft bells.
sox -c 2 -n "$1" synth 0.5 sine E6 sine A6 delay 0 0.09 remix - fade h 0 0.55 0.5 gain -n -12
