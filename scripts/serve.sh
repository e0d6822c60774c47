#!/usr/bin/env bash
# The local server of the games that ./play has opened, at the given port. It ends with the last of them, or by itself.
cd "$(dirname "$0")/.."
exec 9> build-play/serving
flock 9  # as long as the server runs
echo "$1" > build-play/port
build-play/server/orikotoba-server --port "$1" --data build/players &
exec 8> build-play/games
flock 8 &  # no game is open any more
wait -n
kill $(jobs -p) 2> /dev/null
wait
