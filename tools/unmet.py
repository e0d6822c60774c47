#!/usr/bin/env python3
"""Lists what nobody meets: the functions of client and server that are never entered while the game is played.

    tools/unmet.py

builds the game so that it counts, into build-unmet, and plays all play-throughs and the programs that play battles. Unit
tests and the gallery don't count, as they feed rules by hand. What is listed answers errors or serves developers, or it
waits for a row, an answer of the server or a door that should lead players there.
"""
import collections
import concurrent.futures
import json
import os
import pathlib
import subprocess

ROOT = pathlib.Path(__file__).resolve().parent.parent
BUILD = ROOT / "build-unmet"
PLAYED = "api app assets battle data engine framework multiplay scenes server widgets words".split()
FLAGS = "--coverage -fprofile-update=atomic -fno-inline"


def run(*command):
    return subprocess.run([str(word) for word in command], cwd=ROOT).returncode == 0


def counted(notes):
    """Each function of one unit: where it stands, its last line, its name, and how often it was entered."""
    answer = subprocess.run(["gcov", "--json-format", "--stdout", notes], cwd=BUILD, capture_output=True, text=True)
    return [((os.path.relpath(ROOT / file["file"], ROOT), function["start_line"]), function["end_line"],
             function["demangled_name"], function["execution_count"])
            for line in answer.stdout.splitlines() for file in json.loads(line)["files"] for function in file["functions"]]


def unmet():
    entered, last, names = collections.Counter(), {}, {}
    with concurrent.futures.ThreadPoolExecutor() as pool:
        for functions in pool.map(counted, BUILD.rglob("*.gcno")):
            for place, end, name, count in functions:
                entered[place] += count
                last[place], names[place] = end, name
    around = "", 0  # the function listed last, and where it ends: what stands within it goes without saying
    for place in sorted(names):
        path, line = place
        isOurs = path.split("/")[0] in PLAYED and "RecordInfo" not in names[place]  # those of records are made by macros
        if isOurs and not entered[place] and not (path == around[0] and line <= around[1]):
            around = path, last[place]
            yield f"{path}:{line}: {names[place]}"


def main():
    run("cmake", "-S", ".", "-B", BUILD, "-G", "Ninja", "-D", "JOINED=ON", "-D", f"CMAKE_CXX_FLAGS={FLAGS}")
    programs = "play_tests", "balance", "effects", "battle_pictures"
    if not run("scripts/build.sh", "build-unmet", "Debug", *programs):
        raise SystemExit("It doesn't build.")
    for old in BUILD.rglob("*.gcda"):
        old.unlink()
    for folder in "tests/play", "tools/balance", "tools/effects":
        run("ctest", "--test-dir", BUILD / folder, "-j", os.cpu_count())
    run(BUILD / "tools/battle_pictures/battle_pictures", BUILD / "pictures")
    print(*unmet(), sep="\n")


main()
