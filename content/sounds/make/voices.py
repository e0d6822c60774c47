"""The characters' voices: each speaks the lines of its card in paper-folk's small voices, letter by letter.

A card's sheet is named cv_ and its voice number; its cues are the skill's line (0), the greeting (1) and the great skill's
line (2). Where a grown card says the same as its first form, both share the file.
"""
import functools
import json
import random

from effects import syllable
from synth import *

CARDS = SOUNDS.parent / "master" / "cards.json"
LINES = ("card_skill", "card_intro", "card_spskill")

KANA = {letter: (consonant, vowel) for consonant, letters in
        (("", "あいうえお"), ("k", "かきくけこ"), ("g", "がぎぐげご"), ("s", "さしすせそ"), ("z", "ざじずぜぞ"), ("t", "たちつてと"), ("d", "だぢづでど"),
         ("n", "なにぬねの"),
         ("h", "はひふへほ"), ("b", "ばびぶべぼ"), ("p", "ぱぴぷぺぽ"), ("m", "まみむめも"), ("r", "らりるれろ")) for letter,
        vowel in zip(letters, "aiueo")}
KANA |= {"や": ("y", "a"), "ゆ": ("y", "u"), "よ": ("y", "o"), "わ": ("w", "a"), "を": ("", "o"), "ん": ("n", "u")}
SMALL = dict(zip("ぁぃぅぇぉゃゅょ", "aiueoauo"))


def spoken(text):
    """The syllables of a line; None is a breath. Chinese letters become two syllables of their own."""
    out = []
    for letter in text:
        code = ord(letter)
        if 0x30A1 <= code <= 0x30F6:
            letter = chr(code - 0x60)
        if letter in KANA:
            out.append(KANA[letter])
        elif letter in SMALL and out and out[-1]:
            out[-1] = (out[-1][0], SMALL[letter])
        elif letter == "ー" and out and out[-1]:
            out.append(("", out[-1][1]))
        elif 0x4E00 <= code <= 0x9FFF:
            out += [("kstnhmr"[code % 7], "aiueo"[code % 5]), ("", "aiueo"[code // 5 % 5])][:1 + code % 2]
        elif out and out[-1]:
            out.append(None)
    return out


def voice_of(family):
    """The pitch and the pace by which everyone knows a character."""
    rng = random.Random(family)
    low = 50 if family >= 3000020 else 55 if family >= 3000000 else 62
    return rng.randrange(low, low + 16), rng.uniform(0.1, 0.15)


@functools.lru_cache(None)
def uttered(consonant, vowel, midi, seconds, bend):
    return syllable(consonant, vowel, midi, seconds, bend)


def say(text, family):
    pitch, pace = voice_of(family)
    rng = random.Random(text)
    syllables, at, layers = spoken(text), 0.0, []
    asks, cries = "？" in text, "！" in text
    for i, part in enumerate(syllables):
        if not part:
            at += pace * 1.1
            continue
        is_last = i + 2 >= len(syllables)
        lift = (4 if asks else 2 if cries else -2) if is_last else rng.choice((0, 0, 2, -1, 1))
        layers.append((uttered(*part, pitch + lift, round(pace * (2.2 if is_last else 1.35), 3), 3 if asks and is_last
                               else -1), at, 1.0))
        at += pace
    return mixed(*layers)


def lines():
    """(sheet, cue, file, text, family) of every line that a card speaks."""
    files, told = {}, set()  # cards that share a voice speak the lines of the first
    for card in json.loads(CARDS.read_text()):
        for cue, key in enumerate(LINES):
            if (text := card.get(key)) and (card["voice_id"], cue) not in told:
                told.add((card["voice_id"], cue))
                file = files.setdefault((card["evolve_base_id"], text), f"voice/{card['voice_id']}_{cue}")
                yield f"cv_{card['voice_id']}", cue, file, text, card["evolve_base_id"]


def make(file):
    text, family = next((text, family) for _, _, name, text, family in lines() if name == file)
    save(file, [say(text, family)], 0.12, -1, 22050)
