#!/usr/bin/env bash
# The local server of the games that ./play has opened. It ends with the last of them, or by itself.
cd "$(dirname "$0")/.."
build-play/server/orikotoba-server --data build/players &
exec 8> build-play/games
flock 8 &  # no game is open any more
wait -n
kill $(jobs -p) 2> /dev/null
wait
