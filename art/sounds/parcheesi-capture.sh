# A pawn is captured: a cheeky run down, and a thud.
for note in G5 E5 C5 G4; do sox -n "$note.wav" synth 0.13 pluck "$note" fade h 0 0.13 0.05; done
sox G5.wav E5.wav C5.wav G4.wav run.wav
sox -n thud.wav synth 0.14 sine 120:55 fade h 0 0.14 0.12 gain -n -4 pad 0.5
sox -m run.wav thud.wav "$1" gain -n -9
