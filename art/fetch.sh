#!/usr/bin/env bash
# fetch.sh FOLDER: fetches the packages of package.json into FOLDER, which all checkouts on this machine share.
set -euo pipefail
folder=$1

if [ ! -d "$folder/node_modules" ]; then
  mkdir -p "$(dirname "$folder")"
  fresh=$(mktemp -d "$folder.XXXXXX")
  trap 'rm -rf "$fresh"' EXIT
  cp "$(dirname "$0")/package.json" "$fresh/"
  if ! npm install --prefix "$fresh" --ignore-scripts --no-package-lock --no-audit --no-fund >"$fresh/log" 2>&1; then
    cat "$fresh/log" >&2
    echo "npm could not fetch the fonts and pictures; see above. Is this machine online?" >&2
    exit 1
  fi
  # Whole or not at all: this replaces an empty folder only. If another build was faster, its copy serves.
  mv -T "$fresh" "$folder" 2>/dev/null || [ -d "$folder/node_modules" ]
fi
touch "$folder/ready"
