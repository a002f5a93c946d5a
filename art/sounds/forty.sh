# King and horse of trumps: the same run, twice as proud.
sox -c 6 -n "$1" synth 0.6 pluck E4 pluck G#4 pluck B4 pluck E5 pluck G#5 pluck B5 delay 0 0.07 0.14 0.24 0.31 0.38 remix - fade h 0.004 0.98 0.5 gain -n -7
