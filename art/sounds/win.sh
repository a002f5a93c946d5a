# A rising chord.
sox -c 4 -n "$1" synth 1 pluck C5 pluck E5 pluck G5 pluck C6 delay 0 0.1 0.2 0.3 remix - fade 0 1.2 0.4 gain -n -7
