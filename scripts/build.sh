#!/usr/bin/env bash
# Builds targets in joined units (cmake/Joined.cmake) into a folder of their own:
#   build.sh FOLDER BUILD-TYPE TARGET...
set -euo pipefail
cd "$(dirname "$0")/.."
folder=$1 type=$2 log=$1/build.log
shift 2

configure() {
    mkdir -p "$folder"
    cmake -S . -B "$folder" -G Ninja -D CMAKE_BUILD_TYPE="$type" -D JOINED=ON > "$log" 2>&1 || { cat "$log"; exit 1; }
}
[ -f "$folder/build.ninja" ] || configure

# When a unit fails, its sources are compiled alone: either that cures it, or it shows which of them is wrong.
until cmake --build "$folder" --target "$@" -- -k 0 | tee "$log"; do
    units=$(sed -nE 's|^FAILED: .*/(joined/[^ ]+\.cpp)\.o.*|\1|p' "$log")
    [ -n "$units" ] || exit 1
    printf 'Compiled alone after all; see cmake/Joined.cmake: %s\n' $units
    (cd "$folder" && sed -nE 's/^#include "(.*)"/\1/p' $units >> alone.txt)
    configure
done
