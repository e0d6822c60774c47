"""What lies on the letter row: frames around a letter, which stays readable, and marks that cover a free slot. A frame
is 132 pixels wide around a letter tile of 96."""
import random

from icon import change, copy, mine, scaled
from paper import *
from symbols import *
from ui import box

MIDDLE = 66
EDGE = 46  # from the middle to the tile's edge


def around(count, start=0.0):
    """Places along the tile's edge: x, y, and the direction outwards in degrees, clockwise from above."""
    for i in range(count):
        side, along = divmod((i + start) / count * 4, 1)
        turn = int(side) % 4 * 90
        (x, y), = moved([((along - 0.5) * 2 * EDGE, -EDGE)], MIDDLE, MIDDLE, turn=turn)
        yield x, y, turn


def frame(p, colour, width=9):
    """A band of paper around the letter."""
    out, inside_ = EDGE + width / 2, EDGE - width / 2
    outer = box(MIDDLE - out, MIDDLE - out, MIDDLE + out, MIDDLE + out, 9)
    inner = box(MIDDLE - inside_, MIDDLE - inside_, MIDDLE + inside_, MIDDLE + inside_, 6)
    p.raw(f'<path d="{path(outer)}{path(inner)}" fill-rule="evenodd" fill="{lit(colour, -0.3)}" '
          f'filter="{p.shadow(0, 2, 2, 0.35)}"/>')
    for i in range(8):
        j = (i + 1) % 8
        middle = [((outer[k][0] + inner[k][0]) / 2, (outer[k][1] + inner[k][1]) / 2, 4) for k in (i, j)]
        for a, b in ((outer[i], outer[j]), (inner[i], inner[j])):
            facet = [(*a, 0), (*b, 0), middle[1], middle[0]]
            p.cut(facet, lit(colour, tone_of(facet)))


def badge(p, draw_sign, colour, ground):
    """A small sign on the upper left corner."""
    p.fold(ground, regular(8, 21, 22, 22, 22.5), [(22, 22, 5)], shadow=(0, 2, 2, 0.4), crease=0.3)
    scaled(p, draw_sign, colour, 8.5, 8.5, 0.42)


def spikes(p):
    for x, y, turn in around(16, 0.5):
        p.fold("#B6474A", moved([(-9, 4), (0, -16), (9, 4)], x, y, turn=turn), moved([(-1, -3, 7)], x, y, turn=turn),
               shadow=(0, 2, 2, 0.35), crease=0.4)
    frame(p, "#7E2F36", 8)


def wall(p):
    rng = random.Random(3)
    for x, y, turn in around(12, 0.5):
        colour = lit("#B9783B", rng.uniform(-0.2, 0.15))
        p.fold(colour, moved(box(-17, -10, 17, 9), x, y, turn=turn), moved([(-9, 0, 5), (9, 0, 5)], x, y, turn=turn),
               shadow=(0, 2, 1.5, 0.4), crease=0.4)


def electric(p):
    frame(p, "#5A5578", 10)
    points = []
    for i, (x, y, turn) in enumerate(around(28)):
        (px, py), = moved([(0, -9 if i % 2 else 7)], x, y, turn=turn)
        points.append((px, py))
    p.ink(points, 7, "#E08A1E", True)
    p.ink(points, 3.5, "#FFE27A", True)
    for x, y in ((18, 18), (114, 114)):
        scaled(p, bolt, "#FFC93C", x - 15, y - 15, 0.48)


def shield_block(p):
    frame(p, "#6E88C4", 13)
    badge(p, shield, "#5E7BBE", "#E4ECFA")


def heal_block(p):
    frame(p, "#5DB274", 13)
    badge(p, heart, CALL, "#E3F4DC")


def ice(p):
    rng = random.Random(8)
    frame(p, "#8FD3EC", 8)
    for x, y, turn in around(14, 0.5):
        tall, lean = rng.uniform(10, 16), rng.uniform(-22, 22)
        p.fold("#9EDDF2", moved([(-8, 0), (-4, -tall), (5, -tall * 0.8), (8, 0), (0, 7)], x, y, turn=turn + lean),
               moved([(0, -tall * 0.5, 7)], x, y, turn=turn + lean), shadow=(0, 1.5, 1.5, 0.3), crease=0.7)


def frozen(p):
    """Over a card that the ice beside it holds."""
    outline = box(14, 14, 118, 118, 14)
    p.raw(f'<path d="{path(outline)}" fill="#A9E0F3" opacity=".55"/>')
    for facet, light in (([(14, 60), (60, 14), (84, 14), (14, 84)], 0.55), ([(40, 118), (118, 40), (118, 54), (54, 118)], 0.4)):
        p.cut(facet, "#FFFFFF", light)
    p.ink(outline, 4, "#E8FAFF", True)
    for x, y, turn in ((14, 100, -120), (30, 118, 190), (118, 30, 60), (104, 14, 20), (118, 96, 110)):
        p.fold("#BDEBF8", moved([(-8, 4), (0, -12), (8, 4)], x, y, turn=turn), moved([(0, -3, 6)], x, y, turn=turn),
               shadow=(0, 1, 1, 0.3), crease=0.7)


def mosaic(p):
    rng = random.Random(2)
    p.raw(f'<path d="{path(box(18, 18, 114, 114, 4))}" fill="#6F7690" filter="{p.shadow(0, 3, 2.5, 0.35)}"/>')
    for row in range(6):
        for column in range(6):
            x, y = 18 + column * 16, 18 + row * 16
            p.raw(f'<rect x="{x}" y="{y}" width="16.4" height="16.4" fill="{lit("#8A92A8", rng.uniform(-0.45, 0.4))}"/>')
    p.letters("？", 66, 88, 62, SHEET, "#3B4158")


def trap(draw_sign, colour, ground):
    """On a free slot, where a card may still be laid."""
    def draw_trap(p):
        p.plateau(ground, box(18, 18, 114, 114, 10), box(26, 26, 106, 106, 7), 5, lit(ground, 0.1),
                  shadow=(0, 2.5, 2, 0.35), crease=0.4)
        p.ink(box(30, 30, 102, 102, 5), 2, lit(colour, 0.2), True, opacity=0.45)
        if draw_sign: scaled(p, draw_sign, colour, 34, 34, 1.0)
    return draw_trap


def core(draw_sign, colour, ground):
    """Grows around the letter of a card."""
    def draw_core(p):
        for turn in (45, 135, 225, 315):
            p.fold(lit(colour, 0.25), moved([(-16, -50), (0, -78), (16, -50), (0, -44)], MIDDLE, MIDDLE, turn=turn),
                   moved([(0, -58, 6)], MIDDLE, MIDDLE, turn=turn), shadow=(0, 2, 2, 0.3), crease=0.5)
        frame(p, colour, 8)
        badge(p, draw_sign, colour, ground)
    return draw_core


def little_arrow(turn):
    def draw_arrow(p):
        p.fold("#50608A" if turn else CALL, moved([(0, -14), (13, 2), (6, 2), (6, 13), (-6, 13), (-6, 2), (-13, 2)], 16, 16, turn=turn),
               moved([(0, -2, 4)], 16, 16, turn=turn), shadow=(0, 1, 1, 0.3), crease=0.5)
    return draw_arrow


FRAMES = {"spikes": spikes, "wall": wall, "electric": electric, "shield": shield_block, "heal": heal_block, "ice": ice,
          "frozen": frozen, "mosaic": mosaic, "weaker": trap(None, "#50608A", "#CBD2E6"),
          "change": trap(change, "#3E9B5F", "#D9EBD2"), "copy": trap(copy, "#D89B2B", "#F5E6C4"),
          "mine": trap(mine, "#5B5560", "#D8C9B8"), "core_damage": core(burst, "#E0762E", "#FFF0D0"),
          "core_heal": core(heart, "#3E9B5F", "#E3F4DC"), "core_attack": core(fist, "#D9483B", "#FFE4DC")}


def barrier(p):
    """Stands around an enemy, which shines through; white, for any colour."""
    rim, middle = regular(10, 136, 140, 140), regular(10, 96, 140, 140, 18)
    for i in range(10):
        a, b, c = rim[i], rim[(i + 1) % 10], middle[i]
        p.cut([a, b, c], "#FFFFFF", 0.3 + 0.12 * (i % 3))
        p.cut([b, middle[(i + 1) % 10], c], "#FFFFFF", 0.16 + 0.1 * (i % 2))
    p.cut(middle, "#FFFFFF", 0.1)
    p.ink(rim, 5, "#FFFFFF", True, opacity=0.95)
    p.ink(middle, 1.5, "#FFFFFF", True, opacity=0.6)


def draw(press):
    p = Picture(280, 280)
    barrier(p)
    press.add("obstacle/barrier", p, colours=64)
    for name, draw_frame in FRAMES.items():
        p = Picture(132, 132)
        draw_frame(p)
        press.add(f"obstacle/on_slot_{name}", p, colours=96)
    for name, turn in (("up", 0), ("down", 180)):
        p = Picture(32, 32)
        little_arrow(turn)(p)
        press.add(f"obstacle/little_{name}", p, colours=48)
    # Bombs, by element; then what heals and what strengthens.
    for i, element in enumerate(ELEMENTS):
        p = Picture(68, 68, -2, -2)
        bomb(p, "#4A4658" if i == 0 else ELEMENT_COLOURS[element])
        press.add(f"obstacle/bomb_{i}", p, 96, colours=80)
    for name, sign, colour in (("heal", heart, "#3E9B5F"), ("buff", fist, "#E0A92E")):
        p = Picture(68, 68, -2, -2)
        p.fold("#C7925B", [(6, 28), (58, 28), (58, 60), (6, 60)], [(14, 44, 5), (50, 44, 5)], shadow=(0, 2, 1.5, 0.3))
        p.fold("#E0B37A", [(3, 18), (61, 18), (61, 32), (3, 32)], [(12, 25, 4), (52, 25, 4)], shadow=(0, 1, 1, 0.3))
        scaled(p, sign, colour, 14, 22, 0.56)
        press.add(f"obstacle/treasure_{name}", p, 96, colours=80)
