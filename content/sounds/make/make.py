"""Makes every sound of the game: `python3 content/sounds/make/make.py [NAME...]`; then cues.json, the table of cues.

Needs `oggenc` (Debian's vorbis-tools). The finished files are committed, so that the build needs neither.
"""
import concurrent.futures
import sys

import cues
import effects
import music
import voices


def make(name):
    (music if name in music.PIECES else voices if name.startswith("voice/") else effects).make(name)


if __name__ == "__main__":
    with concurrent.futures.ProcessPoolExecutor() as pool:
        list(pool.map(make, sys.argv[1:] or [*music.PIECES, *effects.SOUNDS_BY_NAME,
                                             *{line[2] for line in voices.lines()}]))
    print(f"{len(cues.write())} sheets")
