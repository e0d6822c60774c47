"""Draws every picture of the game: `python3 content/art/make.py [GROUP...]`, a group being a module's name below.

The finished PNG files are committed, so that the build needs neither this nor its tools.
"""
import importlib
import sys

from press import Press

GROUPS = ["ui", "element", "chara", "background", "icon", "banner"]

press = Press()
for group in sys.argv[1:] or GROUPS:
    importlib.import_module(group).draw(press)
press.run()
