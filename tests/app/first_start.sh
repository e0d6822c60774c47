#!/usr/bin/env bash
# Starts the server and the game as ./play does, and goes a newcomer's way to the first talk:
#   first_start.sh SERVER GAME
set -euo pipefail
server=$(realpath "$1") game=$(realpath "$2") folder=$(mktemp -d)
finish() {
    set +e
    trap '' HUP INT PIPE TERM  # the first has come, and others may follow
    kill -KILL $(jobs -p) 2> /dev/null
    wait 2> /dev/null
    cat "$folder/server.log"
    rm -r "$folder"
}
trap finish EXIT

touch "$folder/server.log"
"$server" --port 0 --data "$folder/players" &> "$folder/server.log" &
until address=$(sed -n 's/^The server listens at //p' "$folder/server.log") && [ -n "$address" ]; do
    kill -0 $!  # or it has ended
    sleep 0.1
done

cat > "$folder/script" << 'END'
patience 300
scene TitleSafety
tap btnStart
scene Title
tap btnTermsOfServiceAgree
scene AssetBundle.TutorialStart
scene Common.Dialog
tap btn_m_blue
scene PerformanceCheck.PerformanceDialog
tap btnClose
scene AssetBundle.TutorialStart
tap btnNextScene
scene Common.Drama
go Setting.WordDictionary  # fetches the dictionary, as the first battle does
tap btnWordSearch
scene Setting.WordDictionary.Dialog.Search
END
cd "${PLAY_PICTURES:-$folder}"
"$game" --headless --data "$folder/game" --server "$address" --trust "$folder/players/certificate.pem" \
    --script "$folder/script"
kill $!
wait $!
