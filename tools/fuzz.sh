#!/usr/bin/env bash
# ./test --fuzz SECONDS [READER]: libFuzzer makes up inputs for each reader of outside data.
source "$(dirname "$0")/common.sh"

install_packages
build test fuzz

# What it learns stays in build/fuzz, for the next time. An input that breaks a reader is kept where the tests replay it.
fuzz_reader() {
  local reader=$1 learnt=build/fuzz/$1
  mkdir -p "$learnt"
  TMPDIR=$(mktemp -d -p /dev/shm)  # the app's files lie in memory
  export TMPDIR
  trap 'rm -rf "$TMPDIR"' EXIT
  if VELTRA_READER=$reader build/test/fuzz/fuzz -max_total_time="$seconds" -timeout=10 -print_final_stats=1 \
    -artifact_prefix="fuzz/inputs/$reader/" "$learnt" "fuzz/inputs/$reader" >"$learnt.log" 2>&1; then
    printf '%-16s fine after %s inputs\n' "$reader" "$(sed -n 's/^stat::number_of_executed_units: *//p' "$learnt.log")"
  else
    grep -aE -m 12 'ERROR|runtime error|what\(\)|^ +#[0-9]+ .*/(veltra|[a-z]+/[a-z_/]+\.(cpp|h))|Test unit written' "$learnt.log" || tail -n 20 "$learnt.log"
    printf '%-16s BROKEN; all of it is in %s\n' "$reader" "$learnt.log"
    return 1
  fi
}
export -f fuzz_reader
export seconds=$1
find fuzz/inputs -mindepth 1 -maxdepth 1 -type d -name "*$2*" -printf '%f\n' | sort |
  xargs -P "${NINJA_JOBS:-$(nproc)}" -I{} bash -c 'fuzz_reader {}'
