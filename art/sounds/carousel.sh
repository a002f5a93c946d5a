# A music box at the fair, soft and without an end: two bars of waltz that go round.
step=0.28
notes="C5 E5 G5 B4 D5 G5 A4 C5 E5 G4 B4 D5 F4 A4 C5 G4 B4 F5 C5 E5 G5 G4 B4 D5"
bass="C3 G3 A3 E3 F3 G3 C3 G3"
i=0
for note in $notes; do
  sox -n "n$i.wav" synth $step pluck "$note" fade h 0.001 $step 0.06 gain -6
  i=$((i + 1))
done
sox $(for n in $(seq 0 $((i - 1))); do printf 'n%s.wav ' "$n"; done) melody.wav
i=0
for note in $bass; do
  sox -n "b$i.wav" synth 0.84 sine "$note" fade h 0.01 0.84 0.5 gain -12
  i=$((i + 1))
done
sox $(for n in $(seq 0 $((i - 1))); do printf 'b%s.wav ' "$n"; done) ground.wav
sox -m melody.wav ground.wav "$1" gain -n -9
