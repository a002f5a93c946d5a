# A pawn is set down; three of them, so that a long walk doesn't knock.
sox -n "$1" synth 0.05 triangle 1500 synth 0.05 brownnoise mix 0 fade h 0 0.05 0.045 gain -n -7
