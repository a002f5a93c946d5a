# What ./play, ./test and ./bench share: packages, builds, and words for the person who waits.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
root=$PWD

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }
fail() { printf '\033[31m%s\033[0m\n' "$*" >&2; exit 1; }

# Debian packages, each with what it is for.
packages='
clang-19|compiles the client
libclang-rt-19-dev|finds the tests'\'' faults in memory
cmake|plans the build
ninja-build|runs the build
ccache|remembers what was compiled
mold|links in a moment
pkg-config|finds gRPC
qt6-base-dev|windows, fonts, files
qt6-declarative-dev|the screens
qt6-declarative-dev-tools|the screens
qt6-multimedia-dev|sounds
qt6-websockets-dev|the bingo server'\''s line
qt6-httpserver-dev|the local portal'\''s files
libgl-dev|what Qt draws with
qml6-module-qtquick|the screens
qml6-module-qtquick-window|the screens
qml6-module-qtqml|the screens
qml6-module-qtqml-models|the screens
qml6-module-qtqml-workerscript|the screens
qml6-module-qtwebengine|web pages inside the app
qtkeychain-qt6-dev|keeps passwords in the system'\''s keyring
libgrpc++-dev|talks to the portal
protobuf-compiler|the portal'\''s messages
libprotobuf-dev|the portal'\''s messages
libprotoc-dev|the portal'\''s messages
libnotify-bin|shows reminders while the app is closed
libzip-dev|packs the logs of a player'\''s report
libmcrypt-dev|enciphers what only support reads
libsqlite3-dev|the local portal'\''s players
nlohmann-json3-dev|reads settings
libgtest-dev|the tests
libgmock-dev|the tests
libbenchmark-dev|the measurements
librsvg2-bin|draws the pictures
webp|reads the pictures
imagemagick|trims the pictures
sox|makes the sounds
libsox-fmt-base|makes the sounds
espeak-ng|speaks the numbers of roulette
fonts-noto-color-emoji|emoji in chat
'

install_packages() {
  command -v apt-get >/dev/null || { say "This is no Debian: I take it that the packages of tools/common.sh are here."; return; }
  local known missing=()
  known=$(dpkg-query -W -f '${binary:Package} ${db:Status-Status}\n' 2>/dev/null | sed -n 's/^\([^: ]*\).* installed$/\1/p')
  while IFS='|' read -r name why; do
    [ -n "$name" ] && ! grep -qxF "$name" <<<"$known" && missing+=("$name|$why")
  done <<<"$packages"
  command -v npm >/dev/null || missing+=("npm|fetches the fonts, icons and pictures")
  [ ${#missing[@]} -eq 0 ] && return
  say "First time on this machine. Installing ${#missing[@]} packages:"
  printf '%s\n' "${missing[@]}" | sort -u -t'|' -k1,1 | while IFS='|' read -r name why; do printf '  %-28s %s\n' "$name" "$why" >&2; done
  local sudo=()
  [ "$(id -u)" = 0 ] || sudo=(sudo)
  [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || fail "That needs root: run this once as root, or install sudo."
  local log=$root/build/packages.log
  mkdir -p build
  { "${sudo[@]}" apt-get update && "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends \
    $(printf '%s\n' "${missing[@]}" | cut -d'|' -f1); } >"$log" 2>&1 ||
    { tail -n 20 "$log" >&2; fail "The packages could not be installed; all of it is in build/packages.log."; }
}

# build PRESET TARGET…: with its progress; the whole output stays in build/PRESET.log.
build() {
  local preset=$1 log=$root/build/$1.log
  shift
  mkdir -p build
  if [ ! "build/$preset/CMakeCache.txt" -nt CMakePresets.json ]; then
    say "Preparing the build ($preset). The first one takes some minutes."
    cmake --fresh --preset "$preset" >"$log" 2>&1 || { tail -n 30 "$log" >&2; fail "The build could not be prepared."; }
  fi
  ninja -C "build/$preset" ${NINJA_JOBS:+-j"$NINJA_JOBS"} "$@" >"$log" 2>&1 &
  local told= ninja=$! shown='' now
  while kill -0 $ninja 2>/dev/null; do
    sleep 0.2
    [ -t 2 ] || [ $((SECONDS / 20)) != "$told" ] || continue  # looking costs more than waiting
    now=$(tail -c 2000 "$log" | grep -aoE '^\[[0-9]+/[0-9]+\]' | tail -n 1 || true)
    [ -z "$now" ] || [ "$now" = "$shown" ] && continue
    if [ -t 2 ]; then
      printf '\r\033[KBuilding %s' "$now" >&2
    elif [ $((SECONDS / 20)) != "$told" ]; then
      told=$((SECONDS / 20))
      printf 'Building %s\n' "$now" >&2
    fi
    shown=$now
  done
  [ -t 2 ] && [ -n "$shown" ] && printf '\r\033[K' >&2
  wait $ninja || { grep -avE '^\[[0-9]+/[0-9]+\]|^(/usr/bin/)?(ccache|cmake|c\+\+)|GLOB mismatch|Could NOT find XKB|^-- ' "$log" | head -n 60 >&2; fail "The build failed; all of it is in build/$preset.log."; }
}
