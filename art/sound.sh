#!/usr/bin/env bash
# sound.sh RECIPE FILE: runs the recipe in a folder of its own; the same recipe always gives the same bytes.
set -euo pipefail
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
sox() { command sox -q -R -r 44100 "$@"; }
. "$1" "$2"
# 16 bits: Qt plays no wider ones.
sox "$2" -b 16 narrow.wav
mv narrow.wav "$2"
