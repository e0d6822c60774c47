"""Makes every sound of the game: `python3 content/sounds/make/make.py [NAME...]`; then cues.json, the table of cues.

Needs `oggenc` (Debian's vorbis-tools). The finished files are committed, so that the build needs neither.
"""
import concurrent.futures
import sys

import cues
import effects
import music


def make(name):
    (music if name in music.PIECES else effects).make(name)


if __name__ == "__main__":
    with concurrent.futures.ProcessPoolExecutor() as pool:
        list(pool.map(make, sys.argv[1:] or [*music.PIECES, *effects.SOUNDS_BY_NAME]))
    print({name: len(sheet) for name, sheet in cues.write().items()})
