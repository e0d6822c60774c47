"""Contact sheet: `python3 contact.py OUT.png FOLDER_OR_FILE... [--cell 180] [--ground '#F6F1E7']` lays pictures side by
side with their names, to judge them together."""
import argparse
import base64
import pathlib
import struct
import subprocess

arguments = argparse.ArgumentParser()
arguments.add_argument("out")
arguments.add_argument("sources", nargs="+")
arguments.add_argument("--cell", type=int, default=180)
arguments.add_argument("--columns", type=int, default=8)
arguments.add_argument("--ground", default="#F6F1E7")
options = arguments.parse_args()

files = []
for source in map(pathlib.Path, options.sources):
    files += sorted(source.rglob("*.png")) if source.is_dir() else [source]
cell, columns = options.cell, options.columns
rows = -(-len(files) // columns)
body = []
for i, file in enumerate(files):
    data = file.read_bytes()
    width, height = struct.unpack(">II", data[16:24])
    scale = min(1, (cell - 8) / width, (cell - 8) / height)
    x, y = i % columns * cell, i // columns * (cell + 18)
    body.append(f'<image x="{x + (cell - width * scale) / 2}" y="{y + (cell - height * scale) / 2}" '
                f'width="{width * scale}" height="{height * scale}" '
                f'href="data:image/png;base64,{base64.b64encode(data).decode()}"/>'
                f'<text x="{x + cell / 2}" y="{y + cell + 10}" font-size="11" text-anchor="middle" '
                f'font-family="&apos;M PLUS 1&apos;" fill="#7A7684">{file.stem} {width}×{height}</text>')
svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{cell * columns}" height="{(cell + 18) * rows}">'
       f'<rect width="100%" height="100%" fill="{options.ground}"/>{"".join(body)}</svg>')
pathlib.Path(options.out).write_bytes(
    subprocess.run(["rsvg-convert", "--unlimited"], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout)
