# Once more: the same two notes twice.
sox -c 4 -n "$1" synth 0.25 pluck E5 pluck A5 pluck E5 pluck A5 delay 0 0.09 0.18 0.27 remix - fade 0 0.52 0.2 gain -n -8
