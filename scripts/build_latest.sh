#!/usr/bin/env bash
# Compiles the sources of the latest commits plainly, as their developers do, in the folder build/. In a joined build an
# include that is missing in one source may stand in another.
set -euo pipefail
cd "$(dirname "$0")/.."
[ -f build/build.ninja ] || cmake -S . -B build -G Ninja > build-check/build.log 2>&1 || { cat build-check/build.log; exit 1; }

sources=()
while read -r source; do
    [ -f "$source" ] && sources+=("$PWD/$source^")
done < <(git log -n 30 --format= --name-only --diff-filter=d -- '*.cpp' | awk '!seen[$0]++' | head -n 40)
[ ${#sources[@]} -eq 0 ] || ninja -C build "${sources[@]}"
