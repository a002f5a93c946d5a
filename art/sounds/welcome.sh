# The fair opens: a barrel organ's little greeting.
sox -c 5 -n "$1" synth 0.9 triangle G4 triangle C5 triangle E5 triangle G5 triangle C6 \
  delay 0 0.14 0.28 0.42 0.7 remix - tremolo 7 25 fade 0 1.6 0.6 gain -n -8
