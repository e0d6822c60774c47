"""The small games: the tiles of missing letters, the buttons that are tapped, and the signs in the map menu."""
from figure import *
from icon import RAINBOW, field, plate
from symbols import *

TILES = ("#F2EADB", "#D8E6CF", "#CFE0EC", "#F1DDAE", "#EFCFC9")  # the further the player has come, the warmer


def balloon(p, colour):
    """A paper balloon of six colours."""
    points = regular(12, 28, 32, 34)
    for i, tint in enumerate(RAINBOW):
        p.fold(tint, [(32, 34), points[2 * i], points[(2 * i + 1) % 12], points[(2 * i + 2) % 12]],
               shadow=None, crease=0.3)
    p.fold(colour, regular(8, 7, 32, 34), [(32, 34, 4)], **{**FOLD, "shadow": None})


def letters(p, colour):
    """Three tiles; the middle one is still missing."""
    for x, letter in ((2, "こ"), (42, "ば")):
        p.fold("#FFFDF8", [(x, 22), (x + 20, 22), (x + 20, 44), (x, 44)], **FOLD)
        p.letters(letter, x + 10, 39, 16, INK)
    p.fold(colour, [(22, 8), (42, 8), (42, 30), (22, 30)], **FOLD)
    p.letters("と", 32, 25, 16, "#FFFDF8")


def drum(p, colour):
    p.fold(colour, regular(16, 29, 32, 32), [(32, 32, 22)], **FOLD)
    p.fold("#FFFDF8", regular(16, 20, 32, 32), [(32, 32, 12)], **{**FOLD, "shadow": None})
    p.letters("百", 32, 42, 28, colour)


def pad(p, colour, rim):
    p.fold(rim, regular(16, 31, 32, 32), [(32, 32, 26)], **FOLD)
    p.fold(colour, regular(16, 24, 32, 31), [(30, 28, 12)], **{**FOLD, "shadow": None})


def draw(press):
    for level, colour in enumerate(TILES):
        p = field()
        plate(p, colour)
        press.add(f"icon/minigame_tile_{level}", p, 88, colours=64)
    for name, colour, rim in (("single", "#F28B4B", "#E2574C"), ("double", "#FFE27A", "#E0A92E"),
                              ("disable", "#D9D1C2", "#B8AE9C")):
        p = field()
        pad(p, colour, rim)
        press.add(f"icon/minigame_button_{name}", p, 176, colours=96)
    for name, sign, colour in (("words", letters, "#E2574C"), ("hundred", drum, "#E2574C")):
        p = field()
        sign(p, colour)
        press.add(f"icon/minigame_{name}", p, 112, colours=96)
    p = field()
    balloon(p, "#FFFDF8")
    press.add("icon/item_icon_207001_01", p, 112, colours=96)
