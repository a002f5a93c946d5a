# Green begins.
sox -c 3 -n "$1" synth 0.4 pluck F5 pluck A5 pluck C6 delay 0 0.1 0.2 remix - fade 0 0.6 0.2 gain -n -7
