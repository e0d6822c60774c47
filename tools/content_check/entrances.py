#!/usr/bin/env python3
"""Finds what gives its entrance away: parts of views that stand there complete, vanish and then come in. Until a tween
begins, its object looks as the template has it, so that has to be the tween's first value.

    entrances.py PROJECT
"""
import json
import pathlib
import re
import sys


def objects(top):
    yield top
    for child in top.get("children", ()):
        yield from objects(child)


def descendant(top, path):
    for name in filter(None, path.split("/")):
        top = next((child for child in top.get("children", ()) if child.get("name") == name), None)
        if not top:
            return None  # it comes from another template, or from code
    return top


def look(part, what):
    """How large or how opaque the template has it."""
    components = part.get("components", {})
    if what == "scale":
        return abs(part.get("scale", [1])[0])  # mirrored ones are below 0
    if "CanvasGroup" in components:
        return components["CanvasGroup"].get("alpha", 1)
    colours = [components[kind].get("color", "") for kind in ("Image", "Text") if kind in components]
    return int(colours[0][7:9] or "FF", 16) / 255 if colours and not part.get("children") else 1


def given_away(view):
    for top in objects(view):
        for name, clip in top.get("animations", {}).items():
            first = {}
            for tween in sorted(clip.get("tweens", ()), key=lambda tween: tween.get("start", 0)):
                first.setdefault((tween.get("target", ""), tween["property"]), tween)
            for (path, what), tween in first.items():
                part = descendant(top, path)
                comes_later = tween.get("start", 0) > 0 and "from" in tween and not clip.get("loops")
                if part and comes_later and what in ("scale", "alpha") and abs(tween["from"][0]) < look(part, what) / 2:
                    yield f'"{path}" is seen before its {what} begins in "{name}"'


faults = []
for file in sorted(pathlib.Path(sys.argv[1], "content/templates").rglob("*.json")):
    text = re.sub(r"^\s*//.*", "", file.read_text(encoding="utf-8"), flags=re.M)
    faults += [f"{file}: {fault}" for fault in given_away(json.loads(text))]
print("\n".join(faults))
sys.exit(1 if faults else 0)
