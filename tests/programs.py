#!/usr/bin/env python3
"""Fails when a program doesn't say what it is for, or takes a word that it can't understand. So do drafts of levels.

    programs.py BUILD        the folder with the programs: build/play
"""

import json
import os
import shutil
import subprocess
import sys
import tempfile
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
# It holds no texts.
LANGUAGES = ROOT / "content/localization/localization_metadata.json"

# Behind each program: what it can't take, and the word that it has to name.
APPS = {
    "collect-texts": [("out", "words"), ("out nowhere.json", "nowhere.json"), (f"out {ROOT}", ROOT.name),
                      (f"out {LANGUAGES} {LANGUAGES}", LANGUAGES.name)],
    "draw-letters": [("font", "words"), ("font texts more", "more"), ("nowhere.ttf .", "nowhere.ttf")],
    "loopride": [("--nope", "--nope"), ("nope", "nope"), ("--size abc", "abc"), ("--seed 1e3", "1e3"),
                 ("--store", "--store"), ("--store --drive", "--drive"), ("--frames hide", "hide"),
                 ("--servers-at nowhere", "nowhere"), ("--drive --scene Nope", "Nope"),
                 ("--drive --level nope", "nope"), ("--drive --environment Nope", "Nope"),
                 ("--drive --content nowhere", "nowhere")],
    "loopride-backend": [("--nope", "--nope"), ("nope", "nope"), ("--store", "--store")],
    "make-sounds": [("out", "words"), (f"out list {ROOT}", ROOT.name)],
    "measure-levels": [("--nope", "--nope"), ("nope", "nope"), ("7-5", "7-5"), ("5-", "5-"), ("--games 0", "0"),
                       ("--cores two", "two")],
    "pack-pictures": [("list out", "words"), ("list out folder", "folder"), (f"{ROOT} out a=b", ROOT.name)],
    "play-levels": [("abc", "abc"), ("-5", "-5"), ("0", "0"), ("1 1 file more", "more"), (f"1 1 {ROOT}", ROOT.name)],
    "simulate-players": [("abc", "abc"), ("1 x", "x"), ("1 1 more", "more")],
    "validate-levels": [("--nope", "--nope"), ("nope", "nope"), ("--cores 0", "0"), ("--record", "--record"),
                        ("--set nowhere", "nowhere")],
}
SCRIPTS = {
    "check": [("nope", "nope")],
    "play": [],
    "scripts/draft_levels.py": [("", "folder"), ("folder more", "more")],
    "scripts/fit_level_moves.py": [("nope", "nope")],
    "scripts/fuzz.sh": [("Nope", "Nope"), ("Texts 1 more", "more")],
    "scripts/run_tests.py": [("", "FOLDER")],
}


def faults_of(program, refused):
    def run(words):
        return subprocess.run([program, *words.split()], stdin=subprocess.DEVNULL, stdout=subprocess.PIPE,
                              stderr=subprocess.PIPE, text=True, timeout=60)

    help_asked = run("--help")
    if help_asked.returncode != 0 or program.name not in help_asked.stdout and program.parent != ROOT:
        yield f"{program.name} --help says: {help_asked.stdout or help_asked.stderr}"
    for words, named in refused:
        ended = run(words)
        if ended.returncode <= 0 or named not in ended.stdout + ended.stderr:
            yield f"{program.name} {words} ends with {ended.returncode}, and says: {ended.stderr or ended.stdout}"


def succeeds_on_a_full_disk(program):
    with open("/dev/full", "w") as output:
        return subprocess.run([program, "--help"], stdout=output, stderr=subprocess.DEVNULL, timeout=60).returncode == 0


def faults_of_recipes(maker):
    """What can't be heard is told with its line, and a file may lack sounds."""
    with tempfile.TemporaryDirectory() as place:
        folder = Path(place)
        for recipe, told in ("", ""), ("# Nothing yet", ""), ("sound a\n noise low 0>4k fade 9ms", "line 2: '0>4k'"):
            (folder / "a.sounds").write_text(recipe)
            ended = subprocess.run([maker, folder, folder / "list", folder / "a.sounds"], stderr=subprocess.PIPE,
                                   text=True, timeout=60)
            if bool(ended.returncode) != bool(told) or told not in ended.stderr:
                yield f"{maker.name} says to \"{recipe}\": {ended.stderr}"


def faults_of_pages(packer):
    """Each page has a file of its own, or both that want it are named."""
    with tempfile.TemporaryDirectory() as place:
        folder = Path(place)
        for alone, sheets, is_good in ((["ui/0"], {"ui": ["ui/b"]}, False), (["ui/b-c", "ui-b/c"], {}, False),
                                       (["ui/0"], {"more": ["ui/b"]}, True)):
            names = alone + sum(sheets.values(), [])
            for name in names:
                (folder / name).parent.mkdir(exist_ok=True)
                shutil.copy(ROOT / "tests/liveops/pages/coin.png", folder / f"{name}.png")
            (folder / "list.json").write_text(json.dumps({"alone": alone, "sheets": sheets, "slices": {}, "pivots": {},
                                                          "density": {"ui": 1, "ui-b": 1}}))
            ended = subprocess.run([packer, folder / "list.json", folder / "out", f"ui={folder}/ui",
                                    f"ui-b={folder}/ui-b"], stderr=subprocess.PIPE, text=True, timeout=60)
            wanted = alone + list(sheets)
            if (ended.returncode == 0) != is_good or not is_good and any(f"'{x}'" not in ended.stderr for x in wanted):
                yield f"{packer.name} says to {' and '.join(wanted)}: {ended.stderr}"


def faults_of_drafts():
    """A draft becomes a level whatever its file is called, or is told by its number and takes no level away."""
    script, letters = Path("scripts/draft_levels.py"), Path("content/level-drafts/letters.txt")
    with tempfile.TemporaryDirectory() as place:
        folder = Path(place)
        for file in script, letters:
            (folder / file).parent.mkdir(parents=True)
            shutil.copy(ROOT / file, folder / file)
        for limit, told in ("Easy, 20 moves", ""), ("", "Level 850"):
            (folder / letters).with_name("mine.txt").write_text(f"== 850 Mine\n{limit}\nboard:\n...\n")
            ended = subprocess.run([folder / script, folder], stderr=subprocess.PIPE, text=True, timeout=60)
            if not (folder / "850.json").exists() or not ended.stderr.startswith(told):
                yield f"{script.name} says to a draft with \"{limit}\": {ended.stderr}"


def faults_of_moved_builds():
    """What was built before the project's folder was moved is set up anew; else only what changed is built."""
    with tempfile.TemporaryDirectory() as place:
        folder = Path(place)
        game = folder / "build/play/apps/loopride/loopride"
        game.parent.mkdir(parents=True)
        (folder / "build/play/build.ninja").touch()
        cmake = folder / "cmake"
        # Another that is started meanwhile waits, but nobody who plays waits for the tests to be built.
        cmake.write_text('#!/bin/sh\n(echo "$1"; flock -n build/play echo shared; flock -n build true || echo alone) '
                         '>>"$0.log"\n')
        cmake.chmod(0o755)
        anew = ["--fresh", "alone", "--build", "alone"]
        # The last time, setting it up has failed before.
        for built_in, steps in (place, ["--build"]), ("/nowhere", anew), (place, anew):
            (folder / "build/play/CMakeCache.txt").write_text(f"CMAKE_HOME_DIRECTORY:INTERNAL={built_in}\n")
            (folder / "cmake.log").write_text("")
            game.touch()
            subprocess.run(["bash", "-euc", 'PATH=.:$PATH; . "$0"; build play', ROOT / "scripts/build.sh"], cwd=folder,
                           stdin=subprocess.DEVNULL, stderr=subprocess.DEVNULL, timeout=60)
            if (taken := (folder / "cmake.log").read_text().split()) != steps:
                yield f"What was built in {built_in} is built in {place} by {taken}"
            # Whoever may only read plays what lies there.
            if game.exists() != (steps != anew):
                yield f"The game that was built in {built_in} is {'there' if game.exists() else 'gone'} in {place}"


def faults_of_guests():
    """Who may only read the project's folder plays what others have built there."""
    with tempfile.TemporaryDirectory() as place:
        folder = Path(place)
        folder.chmod(0o755)
        shutil.copy(ROOT / "play", folder)
        shutil.copytree(ROOT / "scripts", folder / "scripts")
        game = folder / "build/play/apps/loopride/loopride"
        game.parent.mkdir(parents=True)
        game.write_text("#!/bin/sh\necho played $1\n")
        game.chmod(0o755)
        (folder / "build/play/build.ninja").touch()
        guest = ["setpriv", "--reuid=65534", "--clear-groups"] if os.geteuid() == 0 else []
        # Elsewhere its files may be gone, and it would have to be built anew.
        for built_in, played, told in (place, "played --drive\n", ""), ("/nowhere", "", "right to write in"):
            (folder / "build/play/CMakeCache.txt").write_text(f"CMAKE_HOME_DIRECTORY:INTERNAL={built_in}\n")
            (folder / "build/play").chmod(0o555)
            ended = subprocess.run([*guest, folder / "play", "--drive"], stdin=subprocess.DEVNULL, stdout=subprocess.PIPE,
                                   stderr=subprocess.PIPE, text=True, timeout=60)
            (folder / "build/play").chmod(0o755)
            if ended.stdout != played or told not in ended.stderr:
                yield f"play says to who can't build what was built in {built_in}: {ended.stdout}{ended.stderr}"


def faults_of_content(game):
    """What costs more in a folder of one's own costs as much at the game's servers."""
    with tempfile.TemporaryDirectory() as place:
        tables = Path(place) / "tables"
        tables.mkdir()
        prices = json.loads((ROOT / "content/tables/TicketPrices.json").read_text())
        for price in prices["packPrices"]:
            price["tickets"] = 777
        (tables / "TicketPrices.json").write_text(json.dumps(prices))
        ended = subprocess.run([game, "--drive", "--servers", "on", "--content", place, "--store", f"{place}/store"],
                               input='account\nask inventory.buy {"item": "INVENTORY_DART"}\n', stdout=subprocess.PIPE,
                               text=True, timeout=60)
        tickets = json.loads((ROOT / "content/tables/NewPlayer.json").read_text())["tickets"]
        if f'"{tickets - 777}"' not in ended.stdout:
            yield f"{game.name} --content changes no price at the servers: {ended.stdout}"


def main():
    if len(sys.argv) != 2:
        sys.exit(__doc__)
    programs = [(Path(sys.argv[1]) / "apps" / name / name, refused) for name, refused in APPS.items()]
    faults = [f"{program.name} says nothing on a full disk, and ends well" for program, _ in programs
              if succeeds_on_a_full_disk(program)]
    programs += [(ROOT / name, refused) for name, refused in SCRIPTS.items()]
    faults += [f"{file.parent.name} isn't tried here" for file in ROOT.glob("apps/*/main.cpp")
               if file.parent.name not in APPS]
    faults += [fault for program, refused in programs for fault in faults_of(program, refused)]
    faults += faults_of_recipes(Path(sys.argv[1]) / "apps/make-sounds/make-sounds")
    faults += faults_of_pages(Path(sys.argv[1]) / "apps/pack-pictures/pack-pictures")
    faults += faults_of_drafts()
    faults += faults_of_moved_builds()
    faults += faults_of_guests()
    faults += faults_of_content(Path(sys.argv[1]) / "apps/loopride/loopride")
    print("\n".join(faults))
    sys.exit(1 if faults else 0)


main()
