# A won trick is gathered up: a few cards slide together.
for i in 0 1 2 3; do
  sox -n "slide$i.wav" synth 0.12 pinknoise bandpass $((2200 + i * 260)) 1900 fade h 0.03 0.12 0.08 gain -n -12 pad "0.$((i * 55 + 100))"
done
sox -m slide?.wav slides.wav gain -n -10
sox slides.wav "$1" trim 0.1
