"""The small numbers below card icons: white digits for the client to colour, all of one width, and the markers that stand
in their place where a card can't get any further. And the combo's numbers, with its factor in two parts."""
from paper import *

WIDTH, HEIGHT = 13, 22


def plate(press, name, text, colour, width=50):
    p = Picture(width, HEIGHT + 2)
    p.fold(colour, [(6, 1), (width - 6, 1), (width - 1, 11), (width - 6, 21), (6, 21), (1, 11)],
           [(8, 11, 4), (width - 8, 11, 4)], shadow=(0, 1, 0.8, 0.4), contrast=0.7)
    p.letters(text, width / 2, 17, 16, "#FFFDF8", lit(colour, -0.75))
    press.add("numbers/" + name, p, width * 2, colours=64)


def outlined(p, text, x, y, size, colour):
    """Digits with a dark edge, which fills the small eyes of 6, 8 and 9, too."""
    has_point = text.endswith(".")
    count = len(text) - has_point
    for i in range(count):
        middle = x + size * (0.6 * (i - (count - 1) / 2) - 0.15 * has_point)
        p.ink([(middle, y - size * 0.56), (middle, y - size * 0.2)], size * 0.1)
    p.letters(text, x, y, size, colour, INK)


def draw(press):
    for digit in range(10):
        p = Picture(WIDTH, HEIGHT)
        p.letters(str(digit), WIDTH / 2, 18, 18.6, "#FFFFFF")
        press.add(f"numbers/lv_{digit}", p, WIDTH * 2, border=(0, 0, 0, 0), colours=16, pixels_per_unit=2)
    for count in range(2, 26):
        p = Picture(170, 120)
        outlined(p, str(count), 85, 96, 100, "#FFD65A")
        press.add(f"numbers/combo_{count}", p, colours=32)
    for digit in range(10):
        p = Picture(60, 60)
        outlined(p, f"{digit}.", 32, 47, 44, "#FFFDF8")
        press.add(f"numbers/ones_{digit}", p, colours=16)
        p = Picture(44, 60)
        outlined(p, str(digit), 22, 47, 44, "#FFFDF8")
        press.add(f"numbers/decimal_{digit}", p, colours=16)
    p = Picture(20, HEIGHT)
    p.letters("Lv", 10, 18, 15, "#FFFFFF")
    press.add("numbers/lv", p, 40, colours=16)
    p = Picture(124, 38)
    p.fold(INK, [(10, 4), (114, 4), (120, 18), (114, 32), (10, 32), (4, 18)], [(14, 18, 3), (110, 18, 3)], crease=0.14,
           rim=False, shadow=(0, 2, 1.6, 0.3))
    press.add("numbers/plate", p, 186, colours=32)
    plate(press, "lv_full", "MAX", GOLD)
    plate(press, "lv_full_max", "MAX", CALL)
    plate(press, "luk_full", "MAX", DONE)
