#!/usr/bin/env bash
# ./bench --build: how long whoever changes the client waits.
source "$(dirname "$0")/common.sh"
filter=${1:-} shortfalls=0

# measure WHAT SECONDS COMMAND…: one row of ./bench's table, with the longest that it may take.
measure() {
  local what=$1 limit=$2 start=$EPOCHREALTIME seconds verdict=within
  shift 2
  "$@" >build/times.log 2>&1 || verdict=FAILED
  seconds=$(((${EPOCHREALTIME/./} - ${start/./}) / 1000000))
  [ "$verdict" = FAILED ] || [ "$seconds" -le "$limit" ] || verdict='ABOVE '
  [ "$verdict" = within ] || shortfalls=1
  printf '%-62s %8s s %77s %s s\n' "$what" "$seconds" "$verdict" "$limit"
}

# A line that no compiler's cache has seen. The file is as before afterwards, whatever happens.
one_file='one-file change to its room'\''s tests'
if [[ $one_file == *"$filter"* ]]; then
  room=portal file=portal/lobby/the_lobby_provider.cpp
  build test ${room}_tests
  before=$(mktemp)
  cp $file "$before"
  restore() { cat "$before" >$file && rm "$before"; }
  trap restore EXIT
  printf '[[maybe_unused]] static const char* const measured = "%s";\n' "$(date +%s%N)" >>$file
  measure "$one_file" 15 ./test --room $room
  restore
  trap - EXIT
fi

# What a newcomer does: a copy of the sources, in which nothing was built, and no compiler's cache.
clean='clean build and tests'
if [[ $clean == *"$filter"* ]]; then
  copy=$root/build/clean
  rm -rf "$copy"
  trap 'rm -rf "$copy"' EXIT
  mkdir -p "$copy"
  git ls-files -coz --exclude-standard | tar --null -cT - | tar -xC "$copy"
  CCACHE_DISABLE=1 measure "$clean" 1500 "$copy/test"
fi
exit $shortfalls
