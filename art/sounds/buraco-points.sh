# Points rise to the score: a quick run of small bells that ends when they arrive.
sox -c 5 -n "$1" synth 0.22 sine C6 sine D6 sine E6 sine G6 sine C7 delay 0 0.14 0.28 0.42 0.6 remix - fade h 0.002 0.82 0.3 gain -n -14
