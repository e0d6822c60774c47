"""The music: short pieces that begin again without a seam. Each is played twice (or so many times), the second time by other
hands, and its last bar leads on into the first. A piece is written bar by bar, eight quavers to the bar:

  melody    steps of the scale (0 is the key note, 5 the one above it), "-" holds the note, "." is silence
  chords    one a bar; the koto breaks them up, the bass plucks their root
  beats     x for a blow, o for a light one
"""
import random

from synth import *

SCALES = {"bright": (0, 2, 4, 7, 9), "brave": (0, 3, 5, 7, 10), "dark": (0, 1, 5, 7, 8)}
CHORDS = {"I": (0, 4, 7), "i": (0, 3, 7), "ii": (2, 5, 9), "IV": (5, 9, 12), "V": (7, 11, 14), "vi": (-3, 0, 4),
          "VI": (-4, 0, 3), "VII": (-2, 2, 5), "iv": (5, 8, 12),
          "v": (7, 10, 14), "II": (1, 5, 8), "open": (0, 7, 12)}

PIECES = {
    "music_title": dict(bpm=88, key=64, scale="bright", lead="flute", second="koto",
                        chords="I vi IV V I vi IV V vi IV ii V",
                        arpeggio="0 1 2 1 3 2 1 2", melody="""
        3 - - 4 5 - - - | 4 - 3 - 2 - - - | 1 - 2 3 4 - 3 - | 1 - - - . . . . | 3 - - 4 5 - 6 - | 7 - 6 5 4 - - - | 5 - 4 3 1 - 2 - | 3 - - - - - . . |
        5 - 4 - 3 - 2 - | 4 - 3 - 2 - 1 - | 2 - 1 0 1 - 3 - | 1 - - - 1 - 2 -""",
                        beats={"bell": "o....... | ........"}),
    "music_home": dict(bpm=112, key=62, scale="bright", lead="koto", chords="I I IV V I vi IV I vi IV vi V vi I V V",
                       arpeggio="0 . 2 . 1 . 2 .", melody="""
        5 . 3 . 4 . 2 . | 3 . 1 2 3 - . . | 5 . 3 . 4 . 6 . | 7 - 6 5 4 - . . | 5 . 3 . 4 . 2 . | 3 . 1 2 3 - 1 - | 2 - 3 4 3 - 1 - | 0 - - - . . . . |
        7 - - 6 5 - 4 - | 5 - - 4 3 - . . | 4 - - 3 2 - 1 - | 3 - - - . 4 5 6 | 7 - - 6 5 - 4 - | 5 - 6 - 8 - . . | 7 6 5 4 3 4 3 1 | 1 - - - . 2 3 4""",
                       second="flute", beats={"wood": "..x...x. | ..x..xx.", "drum": "o....... | o...o..."}),
    "music_map": dict(bpm=100, key=55, scale="bright", lead="koto", chords="I V vi IV I V ii V IV I ii vi IV V I V",
                      arpeggio="0 . 1 2 . 1 2 .", melody="""
        5 - 5 6 7 - 5 - | 6 - 3 - 6 - . 5 | 4 - 5 6 7 - 5 - | 4 - - - 5 4 . . | 5 - 5 6 7 - 8 - | 8 - 6 - 3 - 6 - | 6 - 4 - 6 5 4 - | 3 - - - . 3 4 5 |
        9 - 8 7 5 - 4 - | 7 - 6 5 3 - . . | 6 - 5 4 6 - 4 - | 7 - - - 5 - 4 - | 9 - 8 7 9 - 5 - | 8 - - 7 6 - 3 - | 5 - 7 - 5 - - - | 6 - - . 3 4 5 6""",
                      second="flute", beats={"wood": "x..o..o. | x..o.oo.", "drum": "o...o... | o...o.o."}),
    "music_story": dict(bpm=70, key=57, scale="bright", lead="flute", second="koto", chords="vi IV I V vi IV I V",
                        arpeggio="0 1 2 3 . 2 1 .", melody="""
        4 - - - 5 - 4 - | 3 - - - - - . . | 2 - - 3 4 - 3 - | 1 - - - - - . . | 4 - - - 5 - 7 - | 6 - 5 - 4 - - - | 3 - 1 - 2 - 1 - | 1 - - - 2 - 3 -""", beats={}),
    "music_battle_1": dict(bpm=138, key=62, scale="brave", lead="koto",
                           chords="i i VI VII i i VI i i VII VI VII i VII VI VII", arpeggio="0 0 2 0 1 0 2 1", melody="""
        0 0 3 . 2 3 . 0 | 1 . 2 1 0 . . . | 0 0 3 . 4 3 . 2 | 3 - - - . 3 4 5 | 5 . 4 5 . 3 . 4 | 3 . 2 1 2 . . . | 1 2 3 . 4 3 2 1 | 0 - - - . . . . |
        5 - - - 4 - 3 - | 4 - - 3 2 - - - | 3 - - - 2 - 1 - | 2 - - - - - 3 4 | 5 - - - 6 - 5 - | 7 - - 6 5 - - - | 4 - 5 - 3 - 2 - | 2 - - 2 4 - 4 -""",
                           second="flute", beats={"drum": "x..o..x. | x..o.xoo", "wood": "..x...x. | ..x...xx"}),
    "music_battle_2": dict(bpm=128, key=59, scale="brave", lead="flute",
                           chords="i VII VI VII i VII iv v i VII VI VII VI VII i VII", arpeggio="0 2 1 2 3 2 1 2",
                           melody="""
        3 - - 2 3 - 4 - | 5 - - 4 3 - - - | 4 - - 3 2 - 1 - | 2 - - - . . 2 3 | 3 - - 2 3 - 4 - | 5 - 6 - 7 - - - | 6 - 5 - 4 - 3 - | 4 - - - . . . . |
        0 1 2 3 . 3 2 3 | 4 3 2 . 1 2 . . | 0 1 2 3 . 4 3 4 | 5 - - - . . . . | 7 - 6 5 6 - 5 4 | 5 - 4 3 4 - 3 2 | 3 - 2 1 2 - 1 - | 2 - - - 4 - 2 -""",
                           second="koto", beats={"drum": "x...o.x. | x.o.x.oo", "wood": "....x... | ....x.x.",
                                                 "bell": "o....... | ........"}),
    "music_boss": dict(bpm=150, key=57, scale="dark", lead="koto",
                       chords="i II i II i VI II i i II VI v i II VI i i VI II v", arpeggio="0 0 1 0 2 0 1 0",
                       melody="""
        0 . 0 1 0 . 3 . | 4 . 3 . 2 1 . . | 0 . 0 1 0 . 5 . | 4 - - 3 4 - - - | 5 . 4 . 3 . 4 . | 3 . 2 . 3 . 1 . | 1 2 1 0 1 2 3 . | 0 - - - . . . . |
        5 - - - 6 - 5 - | 6 - - 5 4 - - - | 3 - - - 4 - 5 - | 3 - - - . . . . | 5 - - - 6 - 7 - | 8 - - 7 6 - - - | 5 - 4 - 3 - 1 - | 0 - - - . . . . |
        0 . 3 . 0 . 4 . | 0 . 5 . 4 . 3 . | 1 . 3 . 4 . 6 . | 7 - - - . 7 6 4""",
                       second="flute", beats={"drum": "x.oxx.o. | x.oxx.xx", "wood": "..x..x.. | ..x..x.x",
                                              "low": "x....... | x...x..."}),
    "music_festival": dict(bpm=126, key=64, scale="bright", lead="flute", chords="I I V V IV I V I I IV vi I vi V V V",
                           arpeggio="0 2 1 2 0 2 1 2", melody="""
        5 5 4 3 4 - . . | 5 5 4 3 4 - 6 - | 7 - 6 5 6 5 4 3 | 4 - - - . . . . | 5 5 4 3 4 - . . | 3 3 2 1 2 - 3 - | 4 - 3 2 1 2 3 1 | 0 - - - . . . . |
        3 . 3 4 5 - . . | 6 . 6 5 4 - . . | 7 . 6 . 5 . 4 . | 5 - - - . . . . | 8 - 7 6 7 - 6 5 | 6 - 5 4 5 - 4 3 | 4 5 4 3 1 2 3 1 | 1 - - - 1 2 3 4""",
                           second="koto", beats={"drum": "x..xx.x. | x..xx.xx", "bell": "o.o.o.o. | o.o.o.oo",
                                                 "wood": "x...x... | x...x.xx"}),
    "music_result": dict(bpm=108, key=62, scale="bright", lead="koto", chords="I IV I V vi IV V V",
                         arpeggio="0 1 2 3 2 1 2 1", melody="""
        5 - 3 4 5 - 7 - | 6 - 5 - 4 - . . | 5 - 3 4 5 - 8 - | 7 - - - . . . . | 8 - 7 6 7 - 5 - | 6 - 5 4 5 - 3 - | 4 - 3 2 3 - 1 - | 1 - - - . 2 3 4""",
                         second="flute", beats={"wood": "..x...x. | ..x...x.", "bell": "o....... | ....o..."}),
}
# The song of a live battle, which lasts as long: the festival's tune once, and to an end.
FESTIVAL = PIECES["music_festival"]
PIECES["music_live"] = FESTIVAL | dict(times=1, chords=FESTIVAL["chords"].removesuffix("V") + "I",
                                       melody=FESTIVAL["melody"].replace("| 1 - - - 1 2 3 4", "| 0 - - - . . . ."))


class Loop:
    """A stereo band of tape whose end is glued to its beginning: what still sounds at the end goes on at the start."""

    def __init__(self, seconds):
        self.length = samples(seconds)
        self.channels = [array.array("d", bytes(8 * self.length)) for _ in range(2)]

    def add(self, sound, seconds, gain=1.0, pan=0.0):
        first = samples(seconds)
        for channel, share in zip(self.channels, (math.cos((pan + 1) * math.pi / 4),
                                                  math.sin((pan + 1) * math.pi / 4))):
            share *= gain
            for i, x in enumerate(sound, first):
                channel[i % self.length] += x * share

    def room(self, amount=0.2):
        """A wooden hall: soft early echoes, different for each ear."""
        for side, channel in enumerate(self.channels):
            soft = low_pass(channel, 2600)
            wet = [0.0] * self.length
            for delay, gain in ((0.031, 0.7), (0.047, 0.62), (0.071, 0.55), (0.103, 0.46), (0.149, 0.38), (0.211, 0.3),
                                (0.293, 0.22), (0.401, 0.15)):
                shift = samples(delay * (1.06 if side else 1.0))
                wet = [w + s * gain for w, s in zip(wet, soft[-shift:] + soft[:-shift])]
            self.channels[side] = array.array("d", [x + w * amount for x, w in zip(channel, wet)])


def tokens(text):
    return text.replace("|", " ").split()


def notes(melody):
    """(quaver, step, length) of each note."""
    marks = tokens(melody)
    for i, mark in enumerate(marks):
        if mark not in "-.":
            end = i + 1
            while end < len(marks) and marks[end] == "-":
                end += 1
            yield i, int(mark), end - i


def play(piece):
    quaver = 30 / piece["bpm"]
    scale, key = SCALES[piece["scale"]], piece["key"]
    times = piece.get("times", 2)
    chords = piece["chords"].split() * times
    loop = Loop(len(chords) * 8 * quaver)
    rng = random.Random(7)
    once = len(chords) * 8 // times  # in quavers
    known = {}

    def tone(kind, *arguments):
        if (kind, arguments) not in known:
            known[kind, arguments] = kind(*arguments)
        return known[kind, arguments]

    def sing(instrument, step, length, start, gain=1.0, pan=0.0):
        midi = key + scale[step % 5] + 12 * (step // 5)
        if instrument == "flute":
            loop.add(tone(flute, midi, round(length * quaver * 0.96 + 0.05, 3)), start, 0.38 * gain, pan - 0.12)
        else:
            loop.add(tone(pluck, midi, min(2.2, length * quaver + 0.7), 0.997, 0.7), start, 0.72 * gain, pan - 0.15)
            if length > 2:
                loop.add(tone(pluck, midi - 12, 1.4, 0.996, 0.5), start + 0.02, 0.26 * gain, pan - 0.2)

    def below(step, chord):
        """The chord's next note, two steps of the scale or more below a note."""
        tones = {tone % 12 for tone in CHORDS[chord]}
        return next(lower for lower in range(step - 2, step - 7, -1) if scale[lower % 5] in tones)

    # The instruments take turns. The second time the other one begins, and a second voice accompanies the longer notes.
    instruments = (piece["lead"], piece["second"])
    for again in range(times):
        for at, step, length in notes(piece["melody"]):
            start = (at + again * once) * quaver + rng.uniform(0, 0.008)
            instrument = instruments[(at >= once // 2) != again]
            sing(instrument, step, length, start)
            if again and length > 1:
                sing(instrument, below(step, chords[at // 8]), length, start + 0.01, 0.45, 0.3)

    # It begins anew with a thinner sound, which then grows.
    thin = range(once, once + 4 * 8)
    for bar, name in enumerate(chords):
        chord = CHORDS[name] + (CHORDS[name][0] + 12,)
        for i, mark in enumerate(piece["arpeggio"].split()):
            if mark != "." and not (i % 4 and bar * 8 in thin):
                loop.add(tone(pluck, key - 12 + chord[int(mark)], 1.3, 0.9955, 0.4),
                         (bar * 8 + i) * quaver + rng.uniform(0, 0.01), 0.27 + 0.06 * (i == 0), 0.35)
        for i, gain in ((0, 0.5), (4, 0.34)):
            loop.add(tone(pluck, key - 24 + chord[0], 1.8, 0.997, 0.25), (bar * 8 + i) * quaver, gain, 0.0)

    strokes = {"drum": lambda: tone(drum, 74, 0.6), "low": lambda: tone(drum, 50, 1.0), "wood": lambda: tone(wood, 88),
               "bell": lambda: tone(bell, 93, 0.8, 1.4)}
    levels = {"drum": 0.5, "low": 0.6, "wood": 0.13, "bell": 0.07}
    for name, pattern in piece["beats"].items():
        marks = "".join(pattern.replace("|", "").split())
        for i in range(len(chords) * 8):
            mark = marks[i % len(marks)]
            if mark != "." and not (name == "drum" and i in thin):
                loop.add(strokes[name](), i * quaver + rng.uniform(0, 0.005),
                         levels[name] * (1 if mark == "x" else 0.55), {"wood": 0.4, "bell": -0.45}.get(name, 0))
    loop.room()
    return loop.channels


def make(name):
    save(name, play(PIECES[name]), 0.085, 2)
