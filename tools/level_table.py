#!/usr/bin/env python3
"""Writes content/master/card_lvup_exps.json: the experience that a card of each rarity has gathered at each level."""

import pathlib

LAST_LEVELS = {1: 20, 2: 30, 3: 40, 4: 50, 5: 70, 6: 99}
STEEPNESS = 1.7
EASY_LEVELS = 30  # from here on each level takes longer still

# The gauges of a card at its last level still look at the two levels after it.
rows = [
    f'  {{ "rarity": {rarity}, "level": {level}, "exp": {round((12 + 3 * rarity) * (level - 1) ** STEEPNESS * max(1, level / EASY_LEVELS))} }}'
    for rarity, last in LAST_LEVELS.items()
    for level in range(1, last + 3)
]
table = pathlib.Path(__file__).parent.parent / "content/master/card_lvup_exps.json"
table.write_text("[\n" + ",\n".join(rows) + "\n]\n")
