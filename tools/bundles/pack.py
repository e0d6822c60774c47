#!/usr/bin/env python3
"""Packs the game's content into asset bundles, as a bundle server hands them out.

    pack.py CONTENT OUT [--version VERSION] [--delivered FOLDER]

OUT/Android/VERSION/ja/ then holds the manifest, ab_list.txt, and a folder of bundles. Without a version the content
gets one of its own: another one as soon as anything has changed. Older versions are removed.

A bundle is a zip archive, named after the file in it: "sword.png" holds the picture and the JSON file beside it,
"sword.prefab" a view template, "sword.txt" a text, "sword.chapter.asset" a chapter of the story (sword.chapter.txt),
"sword.asset" the show of a live battle (texts/shows).
The texts of the game, texts/ab, lie in a file for each of its areas and are packed as one. Files of one name in several
folders share a bundle. A sound sheet is "sheet.acb"; what the client is delivered with (texts/SoundSettings.json) gets
none.

What the client needs before it has downloaded anything goes into the folder DELIVERED, as it is: the files that
CONTENT/delivered.txt names, with the templates and pictures that these show.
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
TEXTS, SHOWS = "texts/ab", "texts/shows"
PACKED_ALREADY = {".png", ".ogg"}


def archive(files):
    """The same files always make the same bytes."""
    stream = io.BytesIO()
    with zipfile.ZipFile(stream, "w") as packed:
        for name, content in files.items():
            method = zipfile.ZIP_STORED if pathlib.PurePath(name).suffix in PACKED_ALREADY else zipfile.ZIP_DEFLATED
            packed.writestr(zipfile.ZipInfo(name, (1980, 1, 1, 0, 0, 0)), content, method)
    return stream.getvalue()


def joined_texts(folder):
    """All texts of the game in one table. A key that stands twice would hide a text."""
    table = {}

    def add(pairs):
        for key, text in pairs:
            if key in table:
                raise SystemExit(f'{file}: the text "{key}" stands twice')
            table[key] = text

    for file in sorted(folder.glob("*.json")):
        json.loads(file.read_text(encoding="utf-8"), object_pairs_hook=add)
    return json.dumps(table, ensure_ascii=False, indent=0).encode()


def content_bundles(content):
    """Bundles of pictures, templates and texts: the files in each, by its name."""
    bundles = {}
    for folder, pattern, ending in KINDS:
        for file in sorted((content / folder).rglob(pattern)):
            if not file.is_file() or file.parent == content / TEXTS:
                continue
            is_asset = file.stem.endswith(".chapter") or file.parent == content / SHOWS
            files = bundles.setdefault(file.stem + (".asset" if is_asset else ending), {})
            for part in dict.fromkeys((file, file.with_suffix(".json"))):
                if part.exists():
                    files[part.relative_to(content).as_posix()] = part.read_bytes()
    bundles["ab.txt"] = {f"{TEXTS}.json": joined_texts(content / TEXTS)}
    return bundles | model_bundles(content)


def model_bundles(content):
    """The living characters, by the names under which battles ask for them: each brings its pictures along."""
    bundles = {}
    for card in json.loads((content / "master/cards.json").read_text(encoding="utf-8")):
        names = (card["base_id"], f"{card['evolve_base_id']}_blink", f"{card['evolve_base_id']}_talk")
        pictures = [f"chara/{name}" for name in names if (content / f"pictures/chara/{name}.png").exists()]
        name = f"model_{card['base_id']}"
        bundles[name + ".prefab"] = {f"templates/Models/{name}.json": json.dumps({"pictures": pictures}).encode()}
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


def listed(content, name):
    """The lines of one of the content's lists."""
    lines = (content / name).read_text(encoding="utf-8").splitlines()
    return [line for line in lines if line and not line.startswith("#")]


def shown_files(content, patterns):
    """The files that the patterns name, with the templates and pictures that these show."""
    waiting = [file for pattern in patterns for file in sorted(content.glob(pattern))]
    files = set()
    while waiting:
        file = waiting.pop()
        if file in files or not file.is_file():
            continue
        files.add(file)
        if file.suffix == ".png":
            waiting.append(file.with_suffix(".json"))
        if file.is_relative_to(content / "templates"):
            for text in re.findall(r'"([^"\\\n]+)"', file.read_text(encoding="utf-8")):
                waiting += (content / f"templates/{text}.json", content / f"pictures/{text}.png",
                            content / f"pictures/{text.rpartition('/')[0]}.png")
    return files


def delivered_files(content):
    """What the client carries along, by path below the content folder."""
    files = shown_files(content, listed(content, "delivered.txt"))
    sheets = json.loads((content / "texts/SoundSettings.json").read_text())["builtin"]
    for sheet, cues in json.loads((content / "sounds/cues.json").read_text()).items():
        if sheet + ".acb" in sheets:
            files.update(content / "sounds" / (cue["file"] + ".ogg") for cue in cues)
    return {file.relative_to(content).as_posix() for file in files}


def deliver(content, folder):
    """Brings the folder up to date, file by file: a running client may be reading there."""
    files = delivered_files(content)
    for old in [file for file in folder.rglob("*") if file.is_file()]:
        if old.relative_to(folder).as_posix() not in files:
            old.unlink()
    for file in files:
        source, copy = content / file, folder / file
        if not copy.exists() or copy.stat().st_mtime_ns != source.stat().st_mtime_ns:
            copy.parent.mkdir(parents=True, exist_ok=True)
            shutil.copy2(source, copy)


def first_download(content, bundles):
    """The bundles that a new player needs up to the tutorial's last talk: see CONTENT/tutorial.txt."""
    def rows(table):
        return json.loads((content / f"master/{table}.json").read_text(encoding="utf-8"))

    lines = listed(content, "tutorial.txt")
    quests = {int(line.removeprefix("quest ")) for line in lines if line.startswith("quest ")}
    cards = {int(line.removeprefix("card ")) for line in lines if line.startswith("card ")}
    enemies = {enemy["enemy_id"] for wave in rows("waves") if wave["quest_id"] in quests for enemy in wave["wave_enemies"]}
    cards |= {enemy["card_id"] for enemy in rows("enemies") if enemy["base_id"] in enemies}
    lotteries = {int(line.removeprefix("lottery ")) for line in lines if line.startswith("lottery ")}
    for lottery in json.loads((content / "server/lotteries.json").read_text(encoding="utf-8")):
        if lottery["gacha_group_id"] in lotteries:
            cards |= {card for group in lottery["odds"] for card in group["ids"]}
    # Each card in all its forms.
    first_forms = {card["evolve_base_id"] for card in rows("cards") if card["base_id"] in cards}
    cards |= {card["base_id"] for card in rows("cards") if card["evolve_base_id"] in first_forms}

    files = shown_files(content, [line for line in lines if "/" in line])
    names = {file.relative_to(content).as_posix() for file in files} - delivered_files(content)
    return {name for name, held in bundles.items()
            if not names.isdisjoint(held) or cards.intersection(map(int, re.findall(r"\d{7}", name)))}


def pictures_of(template, owners):
    """The bundles of the pictures that a template names, whole or by one of their parts."""
    for text in re.findall(r'"([^"\\\n]+)"', template.decode()):
        owner = owners.get(text) or owners.get(text.rpartition("/")[0])
        if owner:
            yield owner


def manifest_lines(bundles, packed, first):
    places = {name: place for place, name in enumerate(bundles)}
    owners = {file.removeprefix("pictures/").removesuffix(".png"): name for name, files in bundles.items()
              for file in files if file.startswith("pictures/") and file.endswith(".png")}
    for name, files in bundles.items():
        is_sound = name.endswith((".acb", ".awb"))
        needed = {places[owner] for file, content in files.items() if file.startswith("templates/")
                  for owner in pictures_of(content, owners)}
        yield "\t".join((
            name, "1", "Raw" if is_sound else "Asset", "voice" if name.startswith("cv_") else "",
            "init_download" if name.endswith(".txt") else "main_download" if name in first else "add_download",
            str(len(packed[name])), f"{zlib.crc32(packed[name]):08X}", ",".join(map(str, sorted(needed))), "ja"))


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("content", type=pathlib.Path)
    parser.add_argument("out", type=pathlib.Path)
    parser.add_argument("--version")
    parser.add_argument("--delivered", type=pathlib.Path)
    options = parser.parse_args()
    if options.delivered:
        deliver(options.content, options.delivered)

    bundles = content_bundles(options.content) | sound_bundles(options.content)
    packed = {name: archive(files) for name, files in bundles.items()}
    lines = "".join(line + "\n" for line in manifest_lines(bundles, packed, first_download(options.content, bundles)))
    version = options.version or f"{zlib.crc32(lines.encode()):08x}"

    # Made beside the former ones, and whole when it takes their place: a server may be handing them out.
    platform, new = options.out / "Android", options.out / "Android.new"
    shutil.rmtree(new, ignore_errors=True)
    folder = new / version / "ja"
    (folder / "assets").mkdir(parents=True)
    for name, content in packed.items():
        (folder / "assets" / name).write_bytes(content)
    (folder / "ab_list.txt").write_text(f"{version}\n{lines}[EOF]\n", encoding="utf-8", newline="\n")
    shutil.rmtree(platform, ignore_errors=True)
    new.rename(platform)
    print(f"{len(packed)} bundles of version {version}, {sum(map(len, packed.values())) / 1e6:.1f} MB")


if __name__ == "__main__":
    main()
