"""The short sounds: paper, wood, silk strings and small bells. Each function makes one sound; its name is the file's."""
from synth import *

PENTATONIC = (0, 2, 4, 7, 9)


def step(index, key=67):
    """The note of a step that rises through the pentatonic scale."""
    return key + PENTATONIC[index % 5] + 12 * (index // 5)


def run(steps, gap=0.07, key=67, seconds=0.9, instrument=pluck):
    return mixed(*[(instrument(step(s, key), seconds), i * gap, 0.7 + 0.06 * i) for i, s in enumerate(steps)])


SOUNDS_BY_NAME = {}
LEVELS = {}  # of those that aren't as loud as a blow: what is heard often has to be quiet


def sound(make):
    SOUNDS_BY_NAME[make.__name__] = make
    return make


def quiet(make):
    LEVELS[make.__name__] = 0.05
    return sound(make)


# Menus

@quiet
def decision(): return mixed((wood(86), 0, 0.8), (pluck(79, 0.5), 0.005, 0.6), (pluck(86, 0.5), 0.05, 0.5))

@quiet
def cancel(): return mixed((wood(76), 0, 0.8), (pluck(74, 0.4), 0.005, 0.5), (pluck(67, 0.4), 0.05, 0.5))

@quiet
def open_window(): return mixed((paper(0.26, 1.1), 0, 0.8), (swept(whoosh(0.3), 0.9, 1.3), 0, 0.35),
                                (pluck(81, 0.5), 0.08, 0.3))

@quiet
def close_window(): return mixed((paper(0.2, 0.9, 9), 0, 0.8), (swept(whoosh(0.24), 1.2, 0.8), 0, 0.35))

@quiet
def talk(): return mixed((wood(81, 0.07), 0, 0.5), (paper(0.05, 1, 3), 0, 0.3))

@quiet
def stamp(): return mixed((drum(120, 0.25, 0.6), 0, 0.6), (wood(72), 0, 1.0), (paper(0.12, 1.3, 4), 0.01, 1.0))

@quiet
def gauge(): return mixed(*[(pluck(step(i, 72), 0.25, 0.99), i * 0.055, 0.4) for i in range(7)])

@quiet
def gauge_step(): return pluck(84, 0.12)  # ten of them in a second

@quiet
def countdown(): return mixed((wood(79, 0.2), 0, 0.8), (bell(84, 0.3, 2), 0, 0.3))


# Cards and letters

@quiet
def card_pick(): return mixed((paper(0.09, 1.4, 11), 0, 0.7), (swept(whoosh(0.12, 900, 4200), 1, 1.5), 0, 0.3))

@quiet
def card_drop(): return mixed((wood(72), 0, 0.8), (paper(0.12, 1.2, 12), 0.004, 0.7), (pluck(74, 0.4), 0.01, 0.35))

@quiet
def card_back(): return mixed((paper(0.14, 1.0, 13), 0, 0.8), (wood(67), 0.07, 0.4))

@quiet
def card_deal(): return mixed(*[(paper(0.1, 1.2, 20 + i), i * 0.075, 0.6) for i in range(4)])


# Battle

def blow(tone_, body, edge=0.8):
    return mixed((drum(92, 0.45, 0.7), 0, 0.9), (paper(0.2, 1.6, 31), 0, edge), (body, 0.0, 0.6), (tone_, 0.01, 0.4))

@sound
def attack(): return blow(pluck(62, 0.5), whoosh(0.25))

@sound
def attack_strong(): return mixed((blow(pluck(57, 0.9), whoosh(0.3, 400, 4200)), 0, 1), (drum(58, 0.7), 0.02, 0.8),
                                  (bell(81, 0.8, 1.6), 0.03, 0.2))

@sound
def attack_weak(): return mixed((drum(120, 0.2, 0.3), 0, 0.35), (wood(72), 0, 0.5), (paper(0.16, 0.8, 33), 0, 0.9))

@sound
def attack_fire():
    crackle = mixed(*[(paper(0.08, 2.2, 40 + i), 0.04 * i, 0.6 - 0.04 * i) for i in range(10)])
    return mixed((swept(whoosh(0.6, 300, 2400, 41), 1.3, 0.8), 0, 1.0), (crackle, 0.08, 0.6), (drum(70, 0.5), 0.1, 0.7))

@sound
def attack_water():
    drops = mixed(*[(swept(bell(70 + 5 * (i * 3 % 5), 0.16, 6), 0.8, 1.9), 0.05 * i, 0.35) for i in range(8)])
    return mixed((swept(whoosh(0.7, 200, 1500, 42), 0.8, 1.2), 0, 1.0), (drops, 0.06, 0.8))

@sound
def attack_wood(): return mixed(*[(wood(64 + 3 * (i * 2 % 5), 0.2), 0.045 * i, 0.7) for i in range(6)],
                                (whoosh(0.4, 700, 2600, 43), 0, 0.6), (drum(88, 0.4), 0.24, 0.6))

@sound
def attack_light(): return mixed(*[(bell(79 + PENTATONIC[i], 1.0, 1.6), 0.035 * i, 0.3) for i in range(5)],
                                 (whoosh(0.3, 1500, 6000, 44), 0, 0.5), (drum(90, 0.4), 0.14, 0.5))

@sound
def attack_dark(): return mixed((swept(drum(60, 1.0, 0.2), 1.1, 0.6), 0, 0.8), (swept(flute(45, 0.7, 0.5), 1.0, 0.7), 0,
    0.5), (swept(flute(69, 0.7, 0.5), 1.0, 0.7), 0, 0.3), (paper(0.4, 1.2, 45), 0.05, 0.9))

@sound
def attack_mei(): return echoed(mixed((pluck(50, 0.9, 0.997, 0.3), 0, 0.8), (pluck(51, 0.9, 0.997, 0.3), 0.03, 0.4),
                                      (swept(whoosh(0.5, 300, 1800, 46), 1.2, 0.6), 0, 0.8)), 0.13, 0.45)

@sound
def attack_heaven(): return mixed((whoosh(0.8, 600, 3600, 47), 0, 0.9), (flute(79, 0.5, 0.3), 0.05, 0.3),
                                  (flute(86, 0.5, 0.3), 0.16, 0.3), (drum(84, 0.4), 0.25, 0.5))

# They sound together with a blow.
LEVELS |= {f"attack_{element}": 0.07 for element in ("fire", "water", "wood", "light", "dark", "mei", "heaven")}

@sound
def slash(): return mixed((swept(whoosh(0.2, 1200, 7000, 51), 1, 1.6), 0, 1.0), (paper(0.22, 2.0, 52), 0.07, 0.9))

@sound
def claws(): return mixed(*[(swept(whoosh(0.13, 1200, 6000, 53 + i), 1, 1.5), i * 0.06, 0.8) for i in range(3)],
                          (paper(0.25, 2.0, 56), 0.12, 0.9))

@sound
def shot(): return mixed((swept(pluck(69, 0.3, 0.99), 1.4, 0.8), 0, 0.7), (whoosh(0.2, 1500, 6000, 57), 0.02, 0.6),
                         (drum(130, 0.2, 0.6), 0.15, 0.7))

@sound
def blast(): return mixed((drum(52, 1.1, 0.8), 0, 1.0), (swept(noise(0.8, 120, 1800, 58), 1.2, 0.7), 0, 0.5),
                          (paper(0.5, 1.8, 59), 0.03, 0.8))

@sound
def storm(): return mixed((whoosh(1.2, 250, 2600, 60), 0, 1.0), *[(paper(0.12, 1.5, 61 + i), 0.12 * i + 0.1, 0.6)
                                                                  for i in range(7)])

def damage(): return mixed((drum(80, 0.35, 0.8), 0, 0.9), (paper(0.3, 1.5, 71), 0.01, 1.0))

@sound
def heal(): return mixed((run((0, 2, 4, 5, 7), 0.075, 67, 1.1), 0, 0.8), (flute(79, 0.6, 0.25), 0.15, 0.22),
                         (bell(91, 0.9, 1.5), 0.36, 0.16))

@sound
def skill(): return mixed((run((0, 1, 2, 3, 4, 5, 6, 7, 8), 0.035, 62, 1.2), 0, 0.8),
                          (whoosh(0.5, 500, 4000, 72), 0, 0.5), (drum(64, 0.8), 0.3, 0.6))

@sound
def buff(): return mixed((run((2, 4, 5), 0.08, 69, 0.7), 0, 0.8), (swept(whoosh(0.4), 0.8, 1.4), 0, 0.4))

@sound
def debuff(): return mixed((run((5, 3, 1), 0.09, 57, 0.7), 0, 0.8), (swept(whoosh(0.45), 1.3, 0.7), 0, 0.5))

@sound
def bad_state(): return mixed((pluck(54, 0.7), 0, 0.6), (pluck(60, 0.7), 0.04, 0.5), (paper(0.35, 0.7, 73), 0, 0.6))

@sound
def barrier(): return mixed((bell(76, 1.0, 1.2), 0, 0.4), (bell(83, 1.0, 1.4), 0.06, 0.3),
                            (whoosh(0.4, 800, 3000, 74), 0, 0.4))

@sound
def barrier_repel(): return mixed((wood(91, 0.2), 0, 0.8), (bell(88, 0.7, 2), 0.005, 0.5))

@sound
def enemy_step(): return mixed((drum(56, 0.6, 0.3), 0, 0.7), (wood(72, 0.2), 0, 0.7), (paper(0.25, 0.9, 75), 0.03, 1.0))

@sound
def enemy_appears(): return mixed((swept(paper(0.6, 1.2, 76), 0.7, 1.1), 0, 1.0), (drum(62, 0.8), 0.3, 0.7), (wood(74, 0.2), 0.3, 0.5))

@sound
def enemy_falls(): return mixed((swept(paper(0.7, 1.4, 77), 1.2, 0.7), 0, 1.0), (run((4, 2, 0), 0.1, 55, 0.8), 0.05,
    0.5), (swept(whoosh(0.5), 1.2, 0.6), 0.1, 0.5))

@sound
def boss_appears(): return mixed((drum(46, 1.4, 0.6), 0, 1.0), (drum(46, 1.4, 0.6), 0.5, 1.0),
                                 (drum(42, 1.6, 0.8), 1.0, 1.1), *[(wood(72, 0.3), at, 0.8) for at in (0, 0.5, 1.0)],
                                 (flute(62, 1.5, 0.5), 0.5, 0.45), (flute(63, 1.5, 0.5), 1.0, 0.4))

@sound
def running(): return mixed(*[(wood(62 + 3 * (i % 2), 0.1), 0.16 * i, 0.5) for i in range(8)],
                            *[(paper(0.08, 0.9, 80 + i), 0.16 * i, 0.5) for i in range(8)])

@sound
def turn(): return mixed((drum(84, 0.5), 0, 0.45), (run((4, 7), 0.1, 67, 0.8), 0.02, 0.6))

@sound
def turn_others(): return mixed((drum(70, 0.5), 0, 0.45), (run((4, 2), 0.1, 60, 0.8), 0.02, 0.6))

@sound
def praise(): return mixed((run((4, 5, 7, 9), 0.07, 67, 1.2), 0, 0.8), (bell(91, 1.0), 0.21, 0.25),
                           (drum(88, 0.4), 0, 0.5))


# Gimmicks on the letter slots

@sound
def gimmick_set(): return mixed((wood(60, 0.25), 0, 0.7), (wood(72), 0, 0.7), (drum(100, 0.3), 0, 0.4),
                                (paper(0.2, 1.0, 91), 0.02, 0.8))

@sound
def gimmick_break(): return mixed((paper(0.35, 2.2, 92), 0, 1.0), *[(wood(74 + 4 * i, 0.1), 0.03 + 0.05 * i, 0.5)
                                                                    for i in range(4)])

@sound
def gimmick_change(): return mixed((swept(whoosh(0.3), 0.8, 1.4), 0, 0.6), (paper(0.25, 1.4, 93), 0.05, 0.7),
                                   (pluck(74, 0.4), 0.12, 0.5), (pluck(81, 0.5), 0.2, 0.5))

@sound
def gimmick_spike(): return mixed(*[(swept(wood(88 + i, 0.08), 1, 1.4), 0.025 * i, 0.7) for i in range(4)],
                                  (damage(), 0.06, 0.6))

@sound
def freeze(): return mixed(*[(bell(86 + PENTATONIC[i * 2 % 5], 0.7, 2.4), 0.05 * i, 0.3) for i in range(6)],
                           (noise(0.3, 3000, 8000, 96), 0, 0.1))

@sound
def mosaic(): return mixed(*[(wood(66 + 5 * (i * 3 % 4), 0.07), 0.045 * i, 0.6) for i in range(8)])

@sound
def bomb(): return mixed((drum(44, 1.3, 1.0), 0, 1.0), (swept(noise(1.0, 80, 1400, 97), 1.3, 0.6), 0, 0.7),
                         (paper(0.6, 1.8, 98), 0.05, 0.7))

@sound
def bomb_defused(): return mixed((wood(79), 0, 0.7), (run((2, 4, 7), 0.06, 67, 0.6), 0.05, 0.8))


# Rewards

@sound
def item(): return mixed((run((4, 7), 0.07, 72, 0.6), 0, 0.8), (bell(93, 0.6, 2), 0.07, 0.2))

@sound
def box_opens(): return mixed((wood(65, 0.2), 0, 0.7), (paper(0.25, 1.1, 101), 0.05, 0.7),
                              (run((2, 4, 5, 7), 0.06, 69, 0.9), 0.14, 0.7))

@sound
def level_up(): return mixed((run((0, 2, 4, 5, 7, 9), 0.08, 67, 1.3), 0, 0.8), (flute(86, 0.7, 0.2), 0.42, 0.25),
                             (bell(91, 1.2), 0.42, 0.2), (drum(88, 0.4), 0.4, 0.5))

@sound
def evolve(): return mixed((paper(0.9, 1.2, 102), 0, 0.7), (run(tuple(range(12)), 0.075, 62, 1.5), 0.1, 0.8),
                           (bell(86, 1.6, 0.8), 1.0, 0.3), (bell(93, 1.6, 0.8), 1.0, 0.2), (drum(60, 0.9), 1.0, 0.7))

@sound
def capsule(): return mixed(*[(wood(70 + 2 * (i % 3), 0.1), 0.09 * i, 0.6) for i in range(8)],
                            (drum(110, 0.3), 0.74, 0.8), (wood(84, 0.2), 0.74, 0.6))

@sound
def capsule_opens(): return mixed((paper(0.3, 1.5, 103), 0, 0.8), (run((4, 5, 7, 9, 10), 0.055, 67, 1.3), 0.05, 0.8),
                                  (bell(91, 1.2), 0.3, 0.25))

@sound
def capsule_rare(): return mixed((whoosh(0.7, 500, 5000, 104), 0, 0.6), (run(tuple(range(10)), 0.05, 67, 1.5), 0.1,
    0.8), (bell(86, 1.8, 0.7), 0.6, 0.35), (bell(93, 1.8, 0.7), 0.68, 0.3), (drum(60, 0.9), 0.6, 0.8))

@sound
def area_opens(): return mixed((drum(60, 0.9), 0, 0.8), (paper(0.7, 1.0, 105), 0.05, 0.7),
                               (run((0, 2, 4, 7, 9), 0.11, 62, 1.5), 0.2, 0.8), (flute(81, 0.9, 0.2), 0.64, 0.25))

@sound
def right(): return mixed((run((4, 7), 0.11, 72, 0.9), 0, 0.8), (bell(91, 0.8), 0.11, 0.25))

@sound
def wrong(): return mixed((pluck(52, 0.5), 0, 0.8), (pluck(51, 0.6), 0.16, 0.8), (wood(55, 0.2), 0, 0.5))

@sound
def win():
    melody = ((0, 5, 0.14), (0.14, 5, 0.14), (0.28, 5, 0.14), (0.42, 7, 0.42), (0.84, 6, 0.28), (1.12, 7, 0.28),
              (1.4, 9, 1.3))
    return echoed(mixed(*[(pluck(step(s, 62), 1.35), at, 0.8) for at, s, _ in melody],
                        *[(pluck(step(s - 2, 62), 1.35), at, 0.4) for at, s, _ in melody],
                        *[(flute(step(s, 62) + 12, long, 0.2), at, 0.25) for at, s, long in melody],
                        *[(drum(72, 0.6), at, 0.8) for at in (0, 0.42, 0.84, 1.12, 1.4)],
                        (bell(86, 1.35, 0.7), 1.4, 0.25)), 0.12, 0.25, 2)

@sound
def lose():
    melody = ((0, 4, 0.42), (0.42, 3, 0.42), (0.84, 2, 0.42), (1.26, 0, 1.4))
    return echoed(mixed(*[(flute(step(s, 57), long, 0.25), at, 0.5) for at, s, long in melody],
                        *[(pluck(step(s, 45), 1.4, 0.997, 0.3), at, 0.7) for at, s, _ in melody],
                        (drum(52, 1.0), 0, 0.5), (drum(48, 1.2), 1.26, 0.7)), 0.15, 0.3, 2)


# A word found: the string climbs with every word of the turn. After the tenth it would be too high to hear, and a run
# takes its place, which begins lower each time.

def word(index):
    if index > 9:
        return mixed((run(tuple(range(18 - index, 10)), 0.03, 67, 1.0), 0, 0.8),
                     (bell(91, 0.9, 1.5), 0.03 * (index - 8), 0.2))
    return mixed((wood(84, 0.12), 0, 0.35), (pluck(step(index), 1.0), 0, 0.8), (pluck(step(index + 2), 1.0), 0.03,
        0.45), (bell(step(index) + 12, 0.6, 2), 0.02, 0.12 + 0.008 * index))


for i in range(21):
    SOUNDS_BY_NAME[f"word_{i + 1:02}"] = lambda index=i: word(index)
    LEVELS[f"word_{i + 1:02}"] = 0.065


# The letters speak: a small voice for each, out of the harmonics that make a vowel.

VOWELS = {"a": (850, 1400, 2800), "i": (320, 2500, 3300), "u": (360, 1250, 2500), "e": (520, 2050, 2800),
          "o": (500, 950, 2700)}


def vowel(name, midi, seconds, bend=0.0, into=None):
    """A sung vowel; it may glide into another."""
    base, phase, out = frequency(midi), 0.0, []
    count = samples(seconds)
    gains = []
    for frame in range(24):
        t = frame / 23
        formants = [a + (b - a) * min(1, t * 2.5) for a, b in zip(VOWELS[name], VOWELS[into or name])]
        gains.append([sum(level / (1 + ((base * h - f) / (80 + f * 0.07)) ** 2) for f,
                          level in zip(formants, (1.0, 0.6, 0.25))) / h ** 0.3 for h in range(1, 13)])
    for i in range(count):
        t = i / count
        phase += 2 * math.pi * base * 2 ** (bend * (t - 0.5) / 12 + 0.012 * math.sin(34 * i / RATE)) / RATE
        frame = gains[int(t * 23)]
        out.append(sum(g * math.sin(phase * h) for h, g in enumerate(frame, 1)) * min(1, t * 12) * (1 - t) ** 0.5)
    return envelope(out, 0.008, 0.05)


ROWS = (("", "あいうえお"), ("k", "かきくけこ"), ("s", "さしすせそ"), ("t", "たちつてと"), ("n", "なにぬねの"), ("h", "はひふへほ"), ("m", "まみむめも"),
        ("y", "や ゆ よ"), ("r", "らりるれろ"),
        ("w", "わ    "), ("n", "ん    "))
VOICED = {"k": "g", "s": "z", "t": "d", "h": "b"}


def syllable(consonant, name, midi=72, seconds=0.26, bend=-1.5):
    body = vowel(name, midi, seconds, bend)
    if consonant in ("y", "w"):
        return vowel("i" if consonant == "y" else "u", midi, seconds + 0.04, bend, name)
    if consonant in ("n", "m"):
        return mixed((low_pass(vowel("u", midi - 1, 0.14), 500 if consonant == "m" else 900), 0, 1.6),
                     (body, 0.11, 0.8))
    # How it begins: the sound, when the vowel sets in, and how loud it is beside that. A letter whose beginning is too soft
    # sounds like its bare vowel.
    start = {"k": (noise(0.025, 1500, 5000, 1), 0.055, 2.4), "s": (noise(0.09, 4200, 9000, 2), 0.095, 2.2),
             "t": (noise(0.018, 2500, 8000, 3), 0.045, 2.5), "h": (noise(0.08, 700, 3000, 4), 0.08, 1.3),
             "p": (noise(0.014, 300, 2500, 5), 0.04, 3.0), "r": (vowel("o", midi - 3, 0.03), 0.048, 1.8),
             "g": (vowel("u", midi - 5, 0.04), 0.055, 2.0), "z": (noise(0.06, 3600, 8000, 6), 0.07, 1.5),
             "d": (vowel("u", midi - 4, 0.03), 0.045, 2.2),
             "b": (low_pass(vowel("u", midi - 5, 0.05), 500), 0.06, 2.6)}.get(consonant)
    return mixed((envelope(start[0], 0.003, 0.008), 0, start[2]), (body, start[1], 0.8)) if start else body


LETTERS = {}  # cue id: file
for row, (consonant, letters) in enumerate(ROWS):
    for column, letter in enumerate(letters):
        number = 51 if row == 10 else 5 * row + column + 1
        if letter == " ":
            continue
        forms = [(consonant, 0)] + ([(VOICED[consonant], 1)] if consonant in VOICED else []) + ([("p", 2)]
            if consonant == "h" else [])
        for sound_, form in forms:
            name = f"letter_{sound_ or 'v'}{'aiueo'[column]}" if row < 10 else "letter_nn"
            LETTERS[number + 100 * form] = name
            LEVELS[name] = 0.06
            SOUNDS_BY_NAME.setdefault(name, (lambda: low_pass(vowel("u", 71, 0.3, -2), 900)) if row == 10 else
                                      lambda s=sound_, v="aiueo"[column], midi=70 + (row * 2 + column) % 5: syllable(s,
                                          v, midi))


def make(name):
    save(name, [SOUNDS_BY_NAME[name]()], LEVELS.get(name, 0.085), 1)
