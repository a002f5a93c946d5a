# Red begins.
sox -c 3 -n "$1" synth 0.4 pluck E5 pluck G5 pluck B5 delay 0 0.1 0.2 remix - fade 0 0.6 0.2 gain -n -7
