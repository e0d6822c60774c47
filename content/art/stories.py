"""Where the story plays: a land that fills the screen, bright enough for figures to stand out."""
import night
from banner import scene

# Each with the middle of what is seen of it, so that nothing is cut in two.
PLACES = {"tree": 360, "fire": 432, "water": 250, "wood": 360, "light": 360, "dark": 468}


def draw(press):
    for place, middle in PLACES.items():
        press.add(f"background/story_{place}", scene(720, 1280, place, middle=middle), colours=160)
    for place, ground in ((night.village, 660), (night.slope, 690), (night.edge, 830)):
        press.add(f"background/story_{place.__name__}", night.view(place, 1280, ground), colours=160)
