# How long whoever changes the client waits for it. Works on a copy, without what the compiler's cache remembers.
copy=$(mktemp -d)
trap 'rm -rf "$copy"' EXIT

# measure WHAT LIMIT COMMAND…: prints a line of the table; LIMIT is in seconds.
measure() {
  local what=$1 limit=$2 start=$EPOCHREALTIME
  shift 2
  (cd "$copy" && "$@") >"$copy/measured.log" || { tail -n 30 "$copy/measured.log" >&2; fail "$what: it failed."; }
  took=$(((${EPOCHREALTIME/./} - ${start/./}) / 1000))
  row "$what" "$limit" "$took"
}

# row WHAT LIMIT MILLISECONDS
row() {
  local what=$1 limit=$2 took=$3 word=within
  [ "$took" -le $((limit * 1000)) ] || { word='ABOVE '; shortfalls=1; }
  printf '%-62s %6d.%d s %66s %s %d s\n' "$what" $((took / 1000)) $((took % 1000 / 100)) '' "$word" "$limit"
}

measure_build() {
  local shortfalls=0 took file room lines grown=225000
  export CCACHE_DISABLE=1
  git ls-files -z | tar -c --null -T - | tar -x -C "$copy"
  measure 'clean ./play and ./test' $((90 * 60)) .ci/run
  # The client will be four times what it was. Its pictures and messages grow less than its code: this is the upper bound.
  lines=$(git ls-files -z '*.cpp' '*.h' | xargs -0 cat | wc -l)
  [ "$lines" -ge "$grown" ] || row "at $grown lines of C++, up from $lines" $((60 * 60)) $((took * grown / lines))
  # None of these compiles longer than most of its room.
  for file in core/game_manager.cpp shell/module_controller.cpp portal/rewards/tournaments/tournaments_controller.cpp; do
    room=${file%%/*}
    printf '\n// changed\n' >>"$copy/$file"
    measure "a change in $file to the tests of $room/" $([ "$room" = portal ] && echo 25 || echo 15) ./test --room "$room"
  done
  return $shortfalls
}
