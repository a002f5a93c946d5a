#!/usr/bin/env bash
# voice.sh LANGUAGE WORDS FILE: speaks the words, without the silence around them.
set -euo pipefail
said=$(mktemp --suffix .wav)
trap 'rm -f "$said"' EXIT
espeak-ng -v "$1" -s 150 -p 42 -w "$said" "$2"
# Through a wooden room, and at a voice's own rate: a quarter of the bytes.
sox -q -R "$said" -r 16000 -b 8 "$3" silence 1 0.01 0.5% reverse silence 1 0.01 0.5% reverse \
  gain -6 bass +3 treble -4 reverb 12 60 30 reverse fade 0.04 reverse gain -n -4
