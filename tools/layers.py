#!/usr/bin/env python3
"""Finds includes that lead up: a folder may use only those before it in the list of CMakeLists.txt. Only what is made for
developers alone (tools, tests, benchmarks) stands side by side.

    layers.py PROJECT
"""
import pathlib
import re
import sys

SIDE_BY_SIDE = {"tools", "tests", "bench"}

project = pathlib.Path(sys.argv[1])
order = re.search(r"foreach\(folder (.+)\)", (project / "CMakeLists.txt").read_text(encoding="utf-8"))[1].split()
faults = 0
for place, folder in enumerate(order):
    for file in sorted((project / folder).rglob("*.[ch]*")):
        for included in re.findall(r'(?m)^#include "(\w+)/[^"]*"', file.read_text(encoding="utf-8")):
            if included in order[place + 1:] and not {folder, included} <= SIDE_BY_SIDE:
                print(f"{file.relative_to(project)} uses {included}/, which comes after {folder}/")
                faults += 1
sys.exit(faults > 0)
