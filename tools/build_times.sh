# How long whoever changes the client waits for it. Works on a copy, without what the compiler's cache remembers.
copy=$(mktemp -d)
trap 'rm -rf "$copy"' EXIT

# measure WHAT LIMIT COMMAND…: prints a line of the table; LIMIT is in seconds.
measure() {
  local what=$1 limit=$2 start=$EPOCHREALTIME took word=within
  shift 2
  (cd "$copy" && "$@") >"$copy/measured.log" || { tail -n 30 "$copy/measured.log" >&2; fail "$what: it failed."; }
  took=$(((${EPOCHREALTIME/./} - ${start/./}) / 1000))
  [ "$took" -le $((limit * 1000)) ] || { word='ABOVE '; shortfalls=1; }
  printf '%-62s %6d.%d s %66s %s %d s\n' "$what" $((took / 1000)) $((took % 1000 / 100)) '' "$word" "$limit"
}

measure_build() {
  local shortfalls=0 file room
  export CCACHE_DISABLE=1
  git ls-files -z | tar -c --null -T - | tar -x -C "$copy"
  measure 'clean build and tests' $((25 * 60)) ./test
  # None of these compiles longer than most of its room.
  for file in core/popup_controller.cpp shell/module_controller.cpp portal/rewards/tournaments/tournaments_controller.cpp; do
    room=${file%%/*}
    printf '\n// changed\n' >>"$copy/$file"
    measure "a change in $file to the tests of $room/" 15 ./test --room "$room"
  done
  return $shortfalls
}
