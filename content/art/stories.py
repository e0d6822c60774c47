"""Where the story plays: a land that fills the screen, bright enough for figures to stand out."""
from banner import scene

PLACES = ("tree", "fire", "water", "wood", "light", "dark")


def draw(press):
    for place in PLACES:
        press.add(f"background/story_{place}", scene(720, 1280, place), colours=160)
