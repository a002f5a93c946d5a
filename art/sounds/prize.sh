# A prize waits: bells that glitter upwards.
sox -c 6 -n "$1" synth 0.45 sine C6 sine E6 sine G6 sine B6 sine D7 sine G7 \
  delay 0 0.07 0.14 0.21 0.28 0.35 remix - fade h 0 0.8 0.6 gain -n -12
