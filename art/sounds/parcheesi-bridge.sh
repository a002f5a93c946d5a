# Two pawns close a cell: a low fifth.
sox -c 2 -n "$1" synth 0.4 pluck C4 pluck G4 delay 0 0.03 remix - fade 0 0.43 0.2 gain -n -8
