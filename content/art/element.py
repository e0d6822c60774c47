"""Elements, races and rarities: signs, letter tiles, hand cards and pedestals."""
from paper import *
from symbols import ELEMENT_SIGNS, RACE_COLOURS, RACE_SIGNS

RARITIES = ["N", "HN", "R", "SR", "SSR", "UR", "MAX"]
RARITY_COLOURS = ["#A79F92", "#7FA08A", "#5B8FBF", "#D9A441", "#D8684E", "#8E5BB5", "#3D3A78"]

# How the paper of each element is cut: the corner of a tile of 100 by 100, drawn from the upper left corner's left end
# to its right end; the other corners are the same, turned.
CORNERS = [
    [(4, 14), (14, 4)],                                          # none: cut off
    [(9, 30), (2, 2), (30, 9)],                                  # fire: a spike
    [(4, 30), (6, 17), (17, 6), (30, 4)],                        # water: round
    [(4, 28), (16, 24), (24, 16), (28, 4)],                      # wood: notched like a leaf
    [(4, 24), (13, 22), (8, 8), (22, 13), (24, 4)],              # light: a ray in each corner
    [(4, 34), (34, 4)],                                          # dark: cut deep
    [(4, 20), (20, 20), (20, 4)],                                # mei: a step
    [(4, 32), (14, 27), (12, 12), (27, 14), (32, 4)],            # heaven: scalloped
]


def tile(element, inset=0.0):
    outline = []
    for turn in (0, 90, 180, 270):
        outline += moved([(x - 50, y - 50) for x, y in CORNERS[element]], turn=turn)
    scale = (46 - inset) / 46
    return [(50 + x * scale, 50 + y * scale) for x, y in outline]


def signs(press):
    for i, name in enumerate(ELEMENTS):
        p = Picture(68, 68, -1, -1)
        ELEMENT_SIGNS[i](p, list(ELEMENT_COLOURS.values())[i])
        press.add(f"element/spr_icon_elemental_{i:02}", p, 72, colours=96)
    for i, draw_sign in enumerate(RACE_SIGNS):
        p = Picture(68, 68, -1, -1)
        draw_sign(p, RACE_COLOURS[i])
        press.add(f"element/spr_icon_race{i:02}_s", p, 48, colours=96)
        press.add(f"element/spr_icon_race{i:02}_l", p, 80, colours=96)


def rarities(press):
    for i, (text, colour) in enumerate(zip(RARITIES, RARITY_COLOURS), 1):
        width = 52 + 17 * len(text)
        p = Picture(width, 48)
        p.fold(colour, [(10, 4), (width - 10, 4), (width - 3, 22), (width - 10, 40), (10, 40), (3, 22)],
               [(16, 22, 8), (width - 16, 22, 8)], shadow=(0, 2, 1.6, 0.3), contrast=0.75)
        p.letters(text, width / 2, 32, 28, "#FFFDF8", lit(colour, -0.7))
        press.add(f"element/spr_icon_rality{i:02}_l", p, colours=96)
        press.add(f"Sprites/Rarity/spr_icon_rality{i:02}_l", p, colours=96)
        for size, folder in ((112, "M"), (90, "S")):
            p = Picture(100, 100)  # stars along the lower edge of a letter tile
            count = min(i, 6)
            for k in range(count):
                x = 50 + (k - (count - 1) / 2) * 12
                points = star(5, 7.5, 3.4, x, 91)
                p.fold(GOLD if i < 7 else "#F4C9FF", points, [(x, 91, 4)], shadow=(0, 1, 0.8, 0.5), crease=0)
            press.add(f"Sprites/Kana/{folder}/kana_rarity_{i}", p, size, colours=64)


def tiles(press):
    """Letter tiles: ink stands on the bright middle. The second family, for the rarer cards, has a golden seam."""
    for family in (0, 1):
        for i, name in enumerate(ELEMENTS):
            colour = ELEMENT_COLOURS[name]
            p = Picture(100, 100)
            p.plateau(colour, tile(i), tile(i, 12), 7, mix("#FFFDF8", colour, 0.1), shadow=(0, 2.5, 2, 0.32),
                      crease=0.5)
            if family:
                p.raw(f'<path d="{path(tile(i, 12))}" fill="none" stroke="{GOLD}" stroke-width="3.4" stroke-linejoin="round"/>'
                      f'<path d="{path(tile(i, 12.5))}" fill="none" stroke="#FFF0BF" stroke-width="1" stroke-linejoin="round"/>')
            else:
                p.raw(f'<path d="{path(tile(i, 12))}" fill="none" stroke="{lit(colour, -0.5)}" stroke-width="1" opacity=".5"/>')
            press.add(f"Sprites/Kana/M/kana_frame_{family}_{i}", p, 112, colours=96)
            press.add(f"Sprites/Kana/S/kana_frame_{family}_{i}", p, 90, colours=96)


def cards(press):
    """The card in the hand, 168 by 240 with its margin: printed paper behind the figure, a folded frame around it."""
    for i, name in enumerate(ELEMENTS):
        colour = ELEMENT_COLOURS[name]
        p = Picture(168, 240)
        outline = [(18, 6), (150, 6), (162, 18), (162, 220), (150, 232), (18, 232), (6, 220), (6, 18)]
        inner = [(20, 16), (148, 16), (152, 20), (152, 218), (148, 222), (20, 222), (16, 218), (16, 20)]
        p.plateau(colour, outline, inner, 6, mix(colour, "#FFFDF8", 0.62), shadow=(0, 3, 2.6, 0.32), crease=0.5)
        p.define("b",
                 f'<linearGradient id="b" x2=".35" y2="1"><stop offset="0" stop-color="{mix(colour, "#FFFDF8", 0.86)}"/>'
                      f'<stop offset="1" stop-color="{mix(colour, "#FFFDF8", 0.3)}"/></linearGradient>')
        p.raw(f'<path d="{path(inner)}" fill="url(#b)"/>')
        if i:
            p.cut(inner, p.pattern(name, "#FFFFFF", 0, 1.3), 0.45)
        # the printed sheet is folded once from corner to corner
        p.cut([(152, 20), (152, 218), (148, 222), (84, 222), (16, 150)], lit(colour, -0.5), 0.1)
        press.add(f"element/card_{name}", p, colours=128)


def ribbons(press):
    """What a carried card draws behind itself in live battles, stretched to the way it went: a strip that was folded to
    and fro, with a forked end."""
    for name in ELEMENTS[1:]:
        colour = ELEMENT_COLOURS[name]
        p = Picture(240, 40)
        p.cut([(0, 1), (240, 1), (222, 20), (240, 39), (0, 39)], lit(colour, -0.12))
        for x in range(24, 200, 48):
            p.cut([(x - 5, 1), (x + 19, 1), (x + 29, 39), (x + 5, 39)], lit(colour, 0.34))
        press.add(f"element/ribbon_{name}", p, colours=32)


def pedestals(press):
    """What a character stands on in lists and details, by rarity."""
    for i, colour in enumerate(RARITY_COLOURS[:6]):
        p = Picture(320, 120)
        p.raw('<ellipse cx="164" cy="74" rx="150" ry="36" fill="#2A2035" opacity=".12"/>')
        top = [(160 + 146 * (q[0] / 50), 54 + 34 * (q[1] / 50)) for q in regular(8, 50, turn=22.5)]
        low = [(x, y + 20) for x, y in top]
        for k in range(8):
            a, b = top[k], top[(k + 1) % 8]
            if (a[1] + b[1]) / 2 > 54:
                side = [a, b, low[(k + 1) % 8], low[k]]
                p.cut(side, lit(colour, 0.05 - 0.5 * ((a[0] + b[0]) / 2) / 320))
        p.fold(lit(colour, 0.35), top, [(160, 54, 6)], shadow=None, contrast=0.6,
               print=["dots", "dots", "water", "light", "wood", "mei"][i],
               print_strength=0.4)
        if i > 2:
            p.raw(f'<path d="{path(top)}" fill="none" stroke="{GOLD}" stroke-width="4"/>')
        press.add(f"Sprites/Pedestal/spr_chara_bgrare_{i:06}", p, colours=96)


def draw(press):
    for group in (signs, rarities, tiles, cards, ribbons, pedestals):
        group(press)
