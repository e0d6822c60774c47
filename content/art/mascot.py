"""The mascot that leads through the tutorial: a young crane, with a face for each mood.

  chara/4010001  calm        chara/4010002  angry
  chara/4010004  glad        chara/4010010  frightened
"""
import animals  # noqa: F401
from figure import *


class Mascot(Figure):
    """Its face is printed by mood, whatever the design draws there."""

    def __init__(self, look):
        super().__init__()
        self.look = look

    def eyes(self, y, gap=30, r=8.5, x=0, skin=False):
        if self.look == "glad":
            for side in (-1, 1):
                self.ink([(x + side * gap - r, y + 3), (x + side * gap, y - 7), (x + side * gap + r, y + 3)], 4.4)
            return
        if self.look == "frightened":
            for side in (-1, 1):
                self.dot(x + side * gap, y, r + 5, INK)
                self.dot(x + side * gap, y, r + 2.4, "#FFFFFF")
                self.dot(x + side * gap, y, 3.6, INK)
                self.ink([(side * (gap - 12), y - 28), (side * (gap + 12), y - 22)], 4)
            self.fold("#8FC4E8", [(66, y - 34), (76, y - 12), (66, y - 2), (56, y - 12)], [(64, y - 14, 4)])
            return
        super().eyes(y, gap, r, x, skin)
        if self.look == "angry":
            for side in (-1, 1):
                self.ink([(side * (gap - 15), y - 10), (side * (gap + 14), y - 24)], 5.5)


def draw(press):
    for id_, look in ((4010001, "calm"), (4010002, "angry"), (4010004, "glad"), (4010010, "frightened")):
        p = Mascot(look)
        designs["crane_chick"](p, CALL, None)
        press.add(f"chara/{id_}", p, 420, (-184, -290, 368, 300), colours=96)
