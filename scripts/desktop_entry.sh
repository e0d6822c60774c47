#!/usr/bin/env bash
# Puts the game into the menu of this user's desktop, which then also opens friends' invitations with it.
set -euo pipefail
game=$(cd "$(dirname "$0")/.." && pwd)
entries=${XDG_DATA_HOME:-$HOME/.local/share}/applications
mkdir -p "$entries"
cat > "$entries/orikotoba.desktop" << END
[Desktop Entry]
Type=Application
Name=おりことば
Exec="$game/play" %u
Icon=$game/content/pictures/ui/crane_0.png
MimeType=x-scheme-handler/ttid.enbx;
Categories=Game;
END
update-desktop-database "$entries"
