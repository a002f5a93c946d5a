# Chips pour into the purse.
sox -n clink.wav synth 0.08 sine 3100 sine 4650 sine 6200 remix - fade h 0 0.08 0.075 gain -n -10
pour=()
for chip in 1 2 3 4 5 6 7 8 9; do
  sox clink.wav "$chip.wav" speed "0.$((chip * 37 % 40 + 50))" pad "0.$((chip * 55 + 100))"
  pour+=("$chip.wav")
done
sox -m "${pour[@]}" "$1" gain -n -10
