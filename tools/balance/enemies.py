#!/usr/bin/env python3
"""Sets the hit points and attacks in content/master/enemies.json by the levels in quests.txt, and keeps all else.

The enemies of a wave together last for a bit more than an ordinary turn, those of the last wave for as many as quests.txt
says. A blow takes a tenth of the party's hit points, that of a boss a seventh. What the party has at a level is measured:
`balance --damage`. Where a quest has several enemies in a wave, they keep their shares.
"""
import json
import pathlib
import re

TURNS_OF_A_WAVE = 1.2
BLOW, BLOW_OF_A_BOSS = 0.10, 0.14


def damage(level):
    """What an ordinary player deals in a turn."""
    return 1250 + 64 * level


def hit_points(level):
    """What his party has."""
    return 1960 + 126.5 * level


def read_quests(path):
    for line in path.read_text(encoding="utf-8").splitlines():
        fields = line.split()
        if fields and fields[0].isdigit():
            quest, level, turns, blows = map(float, fields[:4])
            yield int(quest), level, turns, blows


def nicely(value):
    return max(5, round(value / 5) * 5) if value < 1000 else round(value / 50) * 50


def main():
    root = pathlib.Path(__file__).parents[2]
    master = root / "content/master"
    table = master / "enemies.json"
    enemies = {row["base_id"]: row for row in json.loads(table.read_text(encoding="utf-8"))}
    waves = json.loads((master / "waves.json").read_text(encoding="utf-8"))
    values = {}
    for quest, level, turns, blows in read_quests(pathlib.Path(__file__).with_name("quests.txt")):
        own = sorted((wave for wave in waves if wave["quest_id"] == quest), key=lambda wave: wave["wave_no"])
        for wave in own:
            ids = [enemy["enemy_id"] for enemy in wave["wave_enemies"]]
            new = [id_ for id_ in ids if id_ not in values]
            known = sum(values[id_][0] for id_ in ids if id_ in values)
            whole = damage(level) * (turns if wave is own[-1] else TURNS_OF_A_WAVE) - known
            for id_ in new:
                is_boss = id_ == wave.get("boss_enemy_id")
                share = enemies[id_]["hp"] / sum(enemies[other]["hp"] for other in new)
                blow = hit_points(level) * blows * (BLOW_OF_A_BOSS if is_boss else BLOW)
                values[id_] = nicely(whole * share), nicely(blow), 1 if is_boss else enemies[id_]["turn"]

    def change(match):
        id_ = int(match[1])
        if id_ not in values:
            return match[0]
        hp, atk, turn = values[id_]
        return re.sub(r'"hp": \d+,(\s+)"atk": \d+,(\s+)"turn": \d+', rf'"hp": {hp},\1"atk": {atk},\2"turn": {turn}', match[0])

    text = re.sub(r'"base_id": (\d+),\s+"card_id": \d+,\s+"hp": \d+,\s+"atk": \d+,\s+"turn": \d+', change,
                  table.read_text(encoding="utf-8"))
    table.write_text(text, encoding="utf-8")


if __name__ == "__main__":
    main()
