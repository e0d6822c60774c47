#!/usr/bin/env python3
"""Packs the game's content into asset bundles, as a bundle server hands them out.

    pack.py CONTENT OUT [--version VERSION]

OUT/Android/VERSION/ja/ then holds the manifest, ab_list.txt, and a folder of bundles. Without a version the content
gets one of its own: another one as soon as anything has changed. Older versions are removed.

A bundle is a zip archive, named after the file in it: "sword.png" holds the picture and the JSON file beside it,
"sword.prefab" a view template, "sword.txt" a text. Files of one name in several folders share a bundle. A sound sheet
is "sheet.acb"; what the client is delivered with (texts/SoundSettings.json) gets none.
"""
import argparse
import io
import json
import pathlib
import re
import shutil
import zipfile
import zlib

KINDS = (("texts", "*", ".txt"), ("pictures", "*.png", ".png"), ("templates", "*.json", ".prefab"))
PACKED_ALREADY = {".png", ".ogg"}


def archive(files):
    """The same files always make the same bytes."""
    stream = io.BytesIO()
    with zipfile.ZipFile(stream, "w") as packed:
        for name, content in files.items():
            method = zipfile.ZIP_STORED if pathlib.PurePath(name).suffix in PACKED_ALREADY else zipfile.ZIP_DEFLATED
            packed.writestr(zipfile.ZipInfo(name, (1980, 1, 1, 0, 0, 0)), content, method)
    return stream.getvalue()


def content_bundles(content):
    """Bundles of pictures, templates and texts: the files in each, by its name."""
    bundles = {}
    for folder, pattern, ending in KINDS:
        for file in sorted((content / folder).rglob(pattern)):
            if not file.is_file():
                continue
            files = bundles.setdefault(file.stem + ending, {})
            for part in dict.fromkeys((file, file.with_suffix(".json"))):
                if part.exists():
                    files[part.relative_to(content).as_posix()] = part.read_bytes()
    return bundles


def sound_bundles(content):
    """Banks of the cue sheets that the client doesn't have already."""
    sounds = content / "sounds"
    delivered = json.loads((content / "texts/SoundSettings.json").read_text())["builtin"]
    bundles = {}
    for sheet, cues in json.loads((sounds / "cues.json").read_text()).items():
        if sheet + ".acb" in delivered:
            continue
        files = {cue["file"] + ".ogg": (sounds / (cue["file"] + ".ogg")).read_bytes() for cue in cues}
        table = {"cues.json": json.dumps({sheet: cues}).encode()}
        # music is streamed from a wave bank of its own
        if any(cue.get("loop") for cue in cues):
            bundles[sheet + ".acb"], bundles[sheet + ".awb"] = table, files
        else:
            bundles[sheet + ".acb"] = table | files
    return bundles


def pictures_of(template, owners):
    """The bundles of the pictures that a template names, whole or by one of their parts."""
    for text in re.findall(r'"([^"\\\n]+)"', template.decode()):
        owner = owners.get(text) or owners.get(text.rpartition("/")[0])
        if owner:
            yield owner


def manifest_lines(bundles, packed):
    places = {name: place for place, name in enumerate(bundles)}
    owners = {file.removeprefix("pictures/").removesuffix(".png"): name for name, files in bundles.items()
              for file in files if file.startswith("pictures/") and file.endswith(".png")}
    for name, files in bundles.items():
        is_sound = name.endswith((".acb", ".awb"))
        needed = {places[owner] for file, content in files.items() if file.startswith("templates/")
                  for owner in pictures_of(content, owners)}
        yield "\t".join((
            name, "1", "Raw" if is_sound else "Asset", "voice" if name.startswith("cv_") else "",
            "init_download" if name.endswith(".txt") else "main_download",
            str(len(packed[name])), f"{zlib.crc32(packed[name]):08X}", ",".join(map(str, sorted(needed))), "ja"))


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("content", type=pathlib.Path)
    parser.add_argument("out", type=pathlib.Path)
    parser.add_argument("--version")
    options = parser.parse_args()

    bundles = content_bundles(options.content) | sound_bundles(options.content)
    packed = {name: archive(files) for name, files in bundles.items()}
    lines = "".join(line + "\n" for line in manifest_lines(bundles, packed))
    version = options.version or f"{zlib.crc32(lines.encode()):08x}"

    platform = options.out / "Android"
    shutil.rmtree(platform, ignore_errors=True)
    folder = platform / version / "ja"
    (folder / "assets").mkdir(parents=True)
    for name, content in packed.items():
        (folder / "assets" / name).write_bytes(content)
    (folder / "ab_list.txt").write_text(f"{version}\n{lines}[EOF]\n", encoding="utf-8", newline="\n")
    print(f"{len(packed)} bundles of version {version}, {sum(map(len, packed.values())) / 1e6:.1f} MB")


if __name__ == "__main__":
    main()
