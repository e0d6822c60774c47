"""Draws every picture of the game: `python3 content/art/make.py [GROUP...]`, or of a group those with a certain text in
their name: `chara:3000043`.

The finished PNG files are committed, so that the build needs neither this nor its tools. What each group makes below
content/pictures, by the names that the client asks for:

  ui          panels, buttons, gauges, signs and the scraps of effects        ui/
  numerals    the small numbers of cards                                      numbers/
  element     elements, races, rarities; letter tiles, hand cards, pedestals  element/, Sprites/
  chara       everyone on the cards, and the enemies                          chara/
  mascot      who leads through the tutorial, in all moods                    chara/
  moods       what moves in their faces                                       chara/
  background  battle stages, title, home                                background/
  icon        items, skills, abilities, states, gimmicks, stamps, medals      icon/
  obstacle    what enemies and cards lay on the letter row           obstacle/
  banner      banners, posters, lessons, goods                                banner/
  daily       the login calendars, and the word tree with its bells           banner/
  stories     where the story plays                                           background/
  panels      what the mission boards uncover                                 banner/
  games       tiles, buttons and signs of the small games                     icon/
  lottery     the tree of words that lotteries shake                          lottery/
  world       the islands of the world map, with the templates that lay them out  map/
  continent   the templates of the world with painted roads

Outside Sprites/ names are unique, so a picture can be found by its name alone. `contact.py` lays pictures side by side to judge them.
"""
import importlib
import sys

from press import Press

GROUPS = [
    "ui",
    "numerals",
    "element",
    "chara",
    "mascot",
    "moods",
    "background",
    "icon",
    "obstacle",
    "banner",
    "daily",
    "stories",
    "panels",
    "games",
    "lottery",
    "world",
    "continent",
]

press = Press()
for group in sys.argv[1:] or GROUPS:
    group, _, part = group.partition(":")
    first = len(press.sheets)
    importlib.import_module(group).draw(press)
    press.sheets[first:] = [sheet for sheet in press.sheets[first:] if part in sheet[0]]
press.run()
