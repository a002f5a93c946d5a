# A samba that goes round and round: shaker, drums, and a small guitar with a chord for every two bars.
sixteenth=0.125
lay() { # HIT VOLUME SIXTEENTH…: a bar with that hit at each of these
  local hit=$1 volume=$2 laid=(-v 1 bar.wav)
  shift 2
  for at in "$@"; do
    sox "$hit.wav" "$hit-$at.wav" pad "$(awk "BEGIN { print $at * $sixteenth }")"
    laid+=(-v 1 "$hit-$at.wav")
  done
  sox -m "${laid[@]}" "$hit-bar.wav" trim 0 2 fade h 0 2 0.03 gain -n "$volume"
}
sox -n bar.wav trim 0 2
sox -n shaker.wav synth 0.07 pinknoise highpass 5000 fade h 0.01 0.07 0.05 gain -n -3
sox -n accent.wav synth 0.09 pinknoise highpass 4000 fade h 0.005 0.09 0.08 gain -n -3
sox -n surdo.wav synth 0.42 sine 82:64 fade h 0.004 0.42 0.36 gain -n -3
sox -n muffled.wav synth 0.16 sine 110:80 fade h 0.004 0.16 0.14 gain -n -3
sox -n tamborim.wav synth 0.06 triangle 760 synth 0.06 whitenoise mix 12 fade h 0.001 0.06 0.055 gain -n -3
lay shaker -24 1 2 3 5 6 7 9 10 11 13 14 15
lay accent -19 0 4 8 12
lay surdo -8 4 12
lay muffled -14 0 8 15
lay tamborim -20 0 2 4 7 9 11 14
sox -m -v 1 shaker-bar.wav -v 1 accent-bar.wav -v 1 surdo-bar.wav -v 1 muffled-bar.wav -v 1 tamborim-bar.wav drums.wav
bars=()
chord() { # NAME BASS NOTE NOTE NOTE
  sox -c 3 -n "$1.wav" synth 0.3 pluck "$3" pluck "$4" pluck "$5" remix - fade h 0.002 0.3 0.2 gain -n -3
  sox -n "$1-low.wav" synth 0.45 triangle "$2" lowpass 500 fade h 0.01 0.45 0.2 gain -n -3
  lay "$1" -13 0 3 6 10 13
  lay "$1-low" -14 0 6 8 14
  sox -m -v 1 drums.wav -v 1 "$1-bar.wav" -v 1 "$1-low-bar.wav" "$1-all.wav"
  bars+=("$1-all.wav" "$1-all.wav")
}
chord one C3 E4 G4 B4
chord two A2 G4 C#5 E5
chord three D3 F4 A4 C5
chord four G2 F4 A4 B4
sox "${bars[@]}" "$1" gain -n -7.5
