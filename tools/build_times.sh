# How long whoever changes the client waits for it. Works on a copy, without what the compiler's cache remembers.
copy=$(mktemp -d)
trap 'rm -rf "$copy"' EXIT

# measure WHAT LIMIT COMMAND…: prints a line of the table; LIMIT is in seconds, or empty.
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
  printf '%-62s %6d.%d s' "$what" $((took / 1000)) $((took % 1000 / 100))
  if [ -n "$limit" ]; then
    [ "$took" -le $((limit * 1000)) ] || { word='ABOVE '; shortfalls=1; }
    printf ' %66s %s %d s' '' "$word" "$limit"
  fi
  echo
}

# The same for a part of what CI does.
part() {
  measure "$1" '' "${@:2}"
  all=$((all + took))
}

measure_build() {
  local shortfalls=0 took all=0 file room
  export CCACHE_DISABLE=1
  unset DISPLAY WAYLAND_DISPLAY
  git ls-files -z | tar -c --null -T - | tar -x -C "$copy"
  part 'clean ./play' ./play
  part './test after it: its build' ./test --list
  part './test after it: the tests' ./test
  part './test --sanitize: its build' ./test --sanitize --list
  part './test --sanitize: the tests' ./test --sanitize
  row 'all of it, as in CI' $((90 * 60)) $all
  # None of these compiles longer than most of its room.
  for file in core/game_manager.cpp shell/module_controller.cpp portal/rewards/tournaments/tournaments_controller.cpp; do
    room=${file%%/*}
    printf '\n// changed\n' >>"$copy/$file"
    measure "a change in $file to the tests of $room/" $([ "$room" = portal ] && echo 25 || echo 15) ./test --room "$room"
  done
  return $shortfalls
}
