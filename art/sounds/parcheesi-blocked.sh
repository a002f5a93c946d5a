# Nothing can move: two notes that go nowhere.
sox -c 2 -n "$1" synth 0.3 pluck E4 pluck D#4 delay 0 0.16 remix - fade 0 0.46 0.2 gain -n -9
