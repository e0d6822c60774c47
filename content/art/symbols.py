"""Folded signs on a field of 64 by 64 that several groups of pictures share: the elements, the races, and the things
that skills and abilities are made of."""
import math

from paper import *

FOLD = {"shadow": (1, 1.6, 1.3, 0.3), "crease": 0.4}


def flame(p, colour):
    p.fold(colour, [(34, 2), (42, 16), (50, 14), (58, 36), (50, 56), (32, 62), (14, 56), (6, 38), (14, 22), (20, 28)],
           [(33, 24, 12), (32, 46, 16)], **FOLD)
    p.fold(mix(colour, "#FFD35A", 0.75), [(33, 28), (43, 42), (40, 56), (32, 60), (23, 56), (21, 44), (27, 42)],
           [(32, 48, 8)],
           **{**FOLD, "shadow": None})


def drop(p, colour):
    p.fold(colour, [(32, 2), (48, 24), (56, 40), (50, 54), (32, 62), (14, 54), (8, 40), (16, 24)],
           [(32, 20, 10), (32, 44, 18)],
           **FOLD)
    p.fold(lit(colour, 0.75), [(18, 40), (24, 34), (25, 46), (31, 53), (21, 50)], **{**FOLD, "shadow": None})


def leaf(p, colour):
    p.fold(colour, [(58, 4), (60, 26), (48, 48), (26, 56), (10, 54), (8, 38), (16, 18), (36, 6)],
           [(46, 18, 10), (20, 44, 8)],
           **FOLD)
    p.ink([(56, 8), (6, 60)], 3, lit(colour, 0.7))
    for a, b in (((42, 22), (40, 10)), ((42, 22), (54, 24)), ((30, 34), (26, 18)), ((30, 34), (46, 38))):
        p.ink([a, b], 2, lit(colour, 0.6))


def sun(p, colour):
    for i in range(8):
        p.fold(lit(colour, -0.1), moved([(0, -31), (8, -17), (-8, -17)], 32, 32, turn=45 * i),
               moved([(0, -20, 5)], 32, 32, turn=45 * i),
               **FOLD)
    p.fold(colour, regular(8, 18, 32, 32, 22.5), [(32, 32, 11)], **FOLD)


def moon(p, colour):
    p.fold(colour, [(40, 2), (22, 8), (8, 22), (6, 40), (16, 55), (34, 62), (50, 58), (60, 46), (46, 48), (32, 40),
                    (26, 26), (30, 12)],
           [(24, 12, 7), (16, 32, 10), (28, 52, 9), (48, 53, 4)], **FOLD)


def night_star(p, colour):
    points = star(4, 31, 13, 32, 32)
    p.fold(colour, points, [(32, 32, 16)], **FOLD)
    p.fold(lit(colour, 0.85), regular(4, 7, 32, 32), [(32, 32, 3)], **{**FOLD, "shadow": None})


def wings(p, colour):
    for side in (0, 1):
        for outline, ridge in (([(32, 50), (22, 44), (8, 48), (20, 56)], (20, 50, 4)),
                               ([(32, 46), (20, 34), (2, 36), (12, 46)], (17, 40, 5)),
                               ([(32, 42), (22, 20), (2, 12), (6, 28)], (17, 25, 8))):
            if side:
                outline, ridge = mirrored(outline, 32), mirrored([ridge], 32)[0]
            p.fold(colour, outline, [ridge], **FOLD)
    p.fold(mix(colour, "#FFFFFF", 0.6), regular(4, 9, 32, 46), [(32, 46, 5)], **FOLD)


def blank(p, colour):
    p.fold(colour, regular(4, 28, 32, 32), [(32, 32, 14)], **FOLD)


ELEMENT_SIGNS = [blank, flame, drop, leaf, sun, moon, night_star, wings]


# Races ---------------------------------------------------------------------------------------------------------------

def gate(p, colour):
    p.fold(colour, [(12, 18), (20, 18), (18, 60), (9, 60)], [(15, 40, 3)], **FOLD)
    p.fold(colour, [(44, 18), (52, 18), (55, 60), (46, 60)], [(50, 40, 3)], **FOLD)
    p.fold(colour, [(9, 27), (55, 27), (55, 34), (9, 34)], [(14, 30, 2), (50, 30, 2)], **FOLD)
    p.fold(colour, [(2, 4), (32, 9), (62, 4), (57, 19), (7, 19)], [(14, 12, 4), (50, 12, 4)], **FOLD)


def horns(p, colour):
    p.pair(GOLD, [(8, 2), (24, 22), (14, 30), (5, 20)], [(13, 20, 5)], axis=32, **FOLD)
    p.fold(colour, [(14, 20), (32, 26), (50, 20), (56, 38), (42, 58), (32, 62), (22, 58), (8, 38)],
           [(32, 34, 12), (32, 52, 8)], **FOLD)
    p.pair("#FFF4D0", [(15, 36), (28, 42), (18, 44)], axis=32, shadow=None)


def sword(p, colour):
    p.fold("#A9B4C4", [(52, 2), (62, 2), (62, 12), (28, 46), (18, 36)], [(56, 8, 4), (23, 41, 6)], **FOLD)
    p.fold(GOLD, [(8, 32), (14, 26), (38, 50), (32, 56)], [(23, 41, 5)], **FOLD)
    p.fold(colour, [(14, 42), (22, 50), (10, 62), (2, 54)], [(12, 52, 4)], **FOLD)


def dragon(p, colour):
    p.fold(GOLD, [(34, 14), (46, 1), (48, 18)], [(43, 12, 3)], **FOLD)
    p.fold(GOLD, [(44, 20), (62, 10), (56, 26)], [(53, 19, 3)], **FOLD)
    p.fold(colour, [(24, 18), (46, 14), (58, 30), (58, 60), (40, 60), (40, 46), (22, 48), (4, 42), (2, 32)],
           [(20, 33, 9), (46, 30, 12), (50, 52, 7)],
           **FOLD)
    p.dot(30, 28, 3.5, "#FFF4D0")
    p.ink([(6, 42), (24, 40)], 2.5, INK, opacity=0.6)


def paw(p, colour):
    p.fold(colour, [(32, 28), (48, 40), (50, 54), (40, 60), (32, 56), (24, 60), (14, 54), (16, 40)], [(32, 46, 10)],
           **FOLD)
    for x, y in ((10, 28), (23, 13), (41, 13), (54, 28)):
        p.fold(colour, regular(6, 9, x, y), [(x, y, 6)], **FOLD)


def ghost(p, colour):
    p.fold(colour, [(32, 2), (50, 12), (54, 34), (52, 58), (42, 50), (34, 62), (24, 50), (12, 56), (10, 34), (14, 12)],
           [(32, 20, 13), (32, 42, 11)], **FOLD)
    p.dot(24, 26, 4)
    p.dot(40, 26, 4)


def cube(p, colour):
    for outline, tone in (([(32, 3), (58, 17), (32, 31), (6, 17)], 0.5), ([(6, 17), (32, 31), (32, 61), (6, 47)], 0.0),
                          ([(58, 17), (32, 31), (32, 61), (58, 47)], -0.5)):
        p.fold(lit(colour, tone), outline, **{**FOLD, "shadow": None})


RACE_SIGNS = [blank, gate, horns, sword, dragon, paw, ghost, cube]
RACE_COLOURS = ["#A79F92", "#E0A92E", "#8C3B5E", "#D9483B", "#3E9B5F", "#B9783B", "#4FB3C4", "#7C8596"]


# Things of skills and abilities --------------------------------------------------------------------------------------

def heart(p, colour):
    p.fold(colour, [(32, 16), (42, 6), (54, 8), (61, 22), (56, 38), (32, 60), (8, 38), (3, 22), (10, 8), (22, 6)],
           [(18, 22, 12), (32, 34, 14), (46, 22, 12)], **FOLD)


def shield(p, colour):
    p.fold(colour, [(32, 3), (56, 10), (54, 38), (32, 61), (10, 38), (8, 10)], [(32, 14, 12), (32, 40, 12)], **FOLD)


def cross(p, colour):
    p.fold(colour, [(24, 6), (40, 6), (40, 24), (58, 24), (58, 40), (40, 40), (40, 58), (24, 58), (24, 40), (6, 40),
                    (6, 24), (24, 24)],
           [(32, 32, 9)], **FOLD)


def burst(p, colour):
    points = star(8, 31, 15, 32, 32)
    p.fold(colour, points, [(32, 32, 17)], **FOLD)


def fist(p, colour):
    p.fold(colour, [(6, 30), (58, 30), (57, 46), (47, 60), (19, 60), (8, 48)], [(34, 48, 10)], **FOLD)
    for x, top in ((5, 11), (18.5, 6), (32, 6), (45.5, 11)):
        p.fold(colour, [(x, top + 5), (x + 3, top), (x + 10.5, top), (x + 13.5, top + 5), (x + 13.5, 34), (x + 10, 39),
                        (x + 3, 39), (x, 34)], [(x + 5, top + 9, 5), (x + 5, 32, 5)], **FOLD)
    p.fold(lit(colour, 0.15), [(4, 38), (12, 33), (38, 40), (43, 47), (37, 53), (14, 51), (4, 45)],
           [(13, 42, 5), (35, 46, 4)], **FOLD)


def target(p, colour):
    p.fold(colour, regular(8, 30, 32, 32, 22.5), [(32, 32, 5)], **FOLD)
    p.cut(regular(8, 21, 32, 32, 22.5), "#FFFDF8")
    p.cut(regular(8, 13, 32, 32, 22.5), colour)
    p.dot(32, 32, 4.5, "#FFFDF8")


def claws(p, colour):
    for dx in (-17, 0, 17):
        p.fold(colour, [(44 + dx, 4), (36 + dx, 34), (20 + dx, 60), (26 + dx, 32)], [(32 + dx, 32, 3)], **FOLD)


def wind(p, colour):
    for y, right in ((14, 48), (32, 58), (50, 40)):
        p.fold(colour, [(6, y - 5), (right - 12, y - 5), (right, y - 12), (right + 4, y - 2), (right - 10, y + 5),
                        (12, y + 5)],
               [(14, y, 3), (right - 10, y, 4)], **FOLD)


def card(p, colour):
    p.fold(colour, moved([(-17, -26), (17, -26), (17, 26), (-17, 26)], 32, 32, turn=-8),
           moved([(0, 0, 9)], 32, 32, turn=-8), **FOLD)


def eye(p, colour):
    p.fold("#FFFDF8", [(2, 32), (18, 16), (32, 11), (46, 16), (62, 32), (46, 48), (32, 53), (18, 48)], [(32, 32, 9)],
           **FOLD)
    p.fold(colour, regular(8, 14, 32, 32, 22.5), [(32, 32, 6)], **{**FOLD, "shadow": None})
    p.dot(32, 32, 5)
    p.ink([(2, 32), (18, 16), (32, 11), (46, 16), (62, 32)], 3.5)  # the lid shows it on white, too


def hourglass(p, colour):
    p.fold("#F3E8D0", [(14, 8), (50, 8), (36, 32), (50, 56), (14, 56), (28, 32)],
           [(32, 16, 8), (32, 32, 2), (32, 50, 8)], **FOLD)
    p.fold(colour, [(32, 38), (44, 54), (20, 54)], **{**FOLD, "shadow": None})
    for y in (3, 53):
        p.fold(colour, [(9, y), (55, y), (55, y + 8), (9, y + 8)], [(14, y + 4, 2), (50, y + 4, 2)], **FOLD)


def boot(p, colour):
    p.fold(colour, [(18, 4), (40, 6), (38, 34), (56, 44), (60, 56), (16, 58)], [(28, 20, 8), (30, 46, 9)], **FOLD)


def up(p, colour):
    p.fold(colour, [(32, 4), (58, 32), (42, 32), (42, 58), (22, 58), (22, 32), (6, 32)], [(32, 18, 9), (32, 52, 6)],
           **FOLD)


def down(p, colour):
    p.fold(colour, [(32, 60), (6, 32), (22, 32), (22, 6), (42, 6), (42, 32), (58, 32)], [(32, 46, 9), (32, 12, 6)],
           **FOLD)


def scroll(p, colour):
    p.fold("#F3E8D0", [(12, 10), (52, 10), (52, 54), (12, 54)], [(32, 10, 3), (32, 54, 3)], **FOLD)
    for y in (22, 31, 40):
        p.ink([(20, y), (44, y)], 3, INK, opacity=0.65)
    for y in (3, 50):
        p.fold(colour, [(6, y), (58, y), (58, y + 11), (6, y + 11)], [(10, y + 5, 4), (54, y + 5, 4)], **FOLD)


def bolt(p, colour):
    p.fold(colour, [(38, 2), (10, 36), (28, 36), (20, 62), (54, 24), (35, 24)], [(32, 18, 6), (26, 44, 6)], **FOLD)


def crystal(p, colour):
    p.fold(colour, [(32, 2), (50, 18), (50, 44), (32, 62), (14, 44), (14, 18)], [(32, 20, 12), (32, 42, 12)], **FOLD)


def bomb(p, colour):
    p.fold(colour, regular(8, 23, 30, 38, 22.5), [(26, 34, 16)], **FOLD)
    p.ink([(42, 20), (48, 12), (56, 12)], 3.5, "#B9783B")
    p.fold("#F2A23A", [(56, 2), (59, 9), (64, 12), (58, 15), (55, 22), (52, 14), (48, 10), (53, 8)],
           **{**FOLD, "shadow": None})


def skull(p, colour):
    p.fold(colour, [(32, 4), (52, 12), (58, 30), (48, 42), (46, 58), (18, 58), (16, 42), (6, 30), (12, 12)],
           [(32, 20, 13), (32, 50, 6)], **FOLD)
    p.raw(f'<path d="M15 30L28 34L25 42L16 40ZM49 30L36 34L39 42L48 40ZM32 42L36 49H28Z" fill="{INK}"/>')
    for x in (26, 32, 38):
        p.ink([(x, 52), (x, 57)], 2)


def chain(p, colour):
    for cx, cy in ((20, 20), (44, 44), (32, 32)):
        p.raw(f'<rect x="{cx - 12}" y="{cy - 8}" width="24" height="16" rx="7" fill="none" stroke="{lit(colour, -0.4)}" stroke-width="7" '
              f'transform="rotate(45 {cx} {cy})"/><rect x="{cx - 12}" y="{cy - 8}" width="24" height="16" rx="7" fill="none" '
              f'stroke="{lit(colour, 0.2)}" stroke-width="3.5" transform="rotate(45 {cx} {cy})"/>')


def spiral(p, colour):
    points = [(32 + (2 + a / 24) * math.cos(math.radians(a)), 32 + (2 + a / 24) * math.sin(math.radians(a)))
              for a in range(0, 660, 30)]
    p.ink(points, 8, lit(colour, -0.35))
    p.ink([(x - 0.8, y - 0.8) for x, y in points], 5, colour)


def sleepy(p, colour):
    for x, y, s in ((6, 30, 1.0), (32, 10, 0.72), (46, 40, 0.5)):
        outline = [(0, 0), (26, 0), (26, 7), (11, 22), (26, 22), (26, 30), (0, 30), (0, 23), (15, 8), (0, 8)]
        p.fold(colour, moved(outline, x, y, s), **FOLD)
