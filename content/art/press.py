"""Press: turns pictures into the PNG files below content/pictures, on all processors at once.

Needs `rsvg-convert` (Debian's librsvg2-bin), `pngquant` and the font M PLUS 1 (`fonts-mplus`).
"""
import concurrent.futures
import json
import os
import pathlib
import subprocess

PICTURES = pathlib.Path(__file__).resolve().parent.parent / "pictures"


class Press:
    def __init__(self):
        self.sheets = []

    def add(self, name, picture, width=None, view=None, border=None, colours=160, pixels_per_unit=1.125, mixes=True):
        """Prints the picture (or a view of it) as name.png, width pixels wide. A border (left, bottom, right, top) says
        which margins keep their size when the client stretches it; 1.125 screen pixels are one unit of its canvas.
        Colours that are missing are mixed from dots of others, which show as speckles where these are far apart."""
        self.sheets.append((name, picture.svg(width, view), border, colours, pixels_per_unit, mixes))

    def run(self):
        # Without it, another font would be printed, and nobody would say so.
        if "M PLUS 1" not in subprocess.run(["fc-match", "M PLUS 1"], stdout=subprocess.PIPE, text=True, check=True).stdout:
            raise SystemExit("Letters are printed in the font M PLUS 1: install fonts-mplus.")
        with concurrent.futures.ThreadPoolExecutor(os.cpu_count()) as pool:
            for name in pool.map(lambda sheet: self._print(*sheet), self.sheets):
                pass
        print(f"{len(self.sheets)} pictures")

    @staticmethod
    def _print(name, svg, border, colours, pixels_per_unit, mixes):
        file = PICTURES / (name + ".png")
        file.parent.mkdir(parents=True, exist_ok=True)
        png = subprocess.run(["rsvg-convert", "--format=png"], input=svg.encode(), stdout=subprocess.PIPE,
                             check=True).stdout
        if colours:
            mixing = [] if mixes else ["--nofs"]
            small = subprocess.run(["pngquant", "--speed=1", "--strip", *mixing, str(colours), "-"], input=png,
                                   stdout=subprocess.PIPE, check=True).stdout
            png = min(png, small, key=len)
        file.write_bytes(png)
        if border:
            file.with_suffix(".json").write_text(json.dumps({"border": list(border), "pixelsPerUnit": pixels_per_unit}) + "\n")
        return name
