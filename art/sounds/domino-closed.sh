# A round of dominoes is closed: two notes that come to rest.
sox -c 2 -n "$1" synth 0.4 triangle G4 triangle C4 delay 0 0.16 remix - fade h 0.004 0.56 0.34 gain -n -10
