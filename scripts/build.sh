#!/usr/bin/env bash
# Builds the given targets into build/.
set -euo pipefail
cd "$(dirname "$0")/.."
[ -f build/build.ninja ] || cmake -S . -B build -G Ninja > build.log 2>&1 || { cat build.log; exit 1; }
rm -f build.log
cmake --build build --target "$@"
