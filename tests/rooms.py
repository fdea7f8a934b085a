#!/usr/bin/env python3
"""Fails when a file includes what stands in a room above its own. README.md has the map."""

import pathlib
import re
import sys

# From the top of the house to the ground.
ROOMS = ["apps", "game", "liveops", "metrics", "rules", "platform", "localization", "protocol", "engine"]
# The servers' own program stands outside and meets the game over real sockets. What both sides reckon with is as
# plain as they need it.
BASICS = ("rules/", "protocol/", "engine/core/", "engine/data/", "engine/storage/Content.h")
MAY_USE = {"rules": BASICS, "backend": BASICS + ("backend/", "engine/storage/Files.h")}

# Inside game/, from the ground up. Features of one line don't know each other.
GAME = [["utils"], ["state"], ["sound"], ["match3"], ["server"], ["scenes"], ["ui"], ["level"], ["park"],
        ["store"], ["attack", "raid", "events", "offers", "support"], ["friends"], ["editor"],
        ["platform"], ["account"], ["settings"], ["cheats"], ["startup"], ["tools"]]

INCLUDE = re.compile(r'^\s*#\s*include\s*"(([^"/]+)/[^"]+)"', re.MULTILINE)


def floor_of(folder):
    return next((floor for floor, folders in enumerate(GAME) if folder in folders), None)


def fault_in_game(folder, included):
    """What is wrong with an include from one folder of game/ in another, or None."""
    if folder == included:
        return None
    own, other = floor_of(folder), floor_of(included)
    if own is None or other is None:
        return "one of the two has no place in GAME yet"
    if other > own:
        return f"game/{included}/ stands above game/{folder}/"
    if other == own:
        return f"game/{folder}/ and game/{included}/ are features that don't know each other"
    return None


def fault(file, included, room_included):
    """What is wrong with this include, or None."""
    room = file.parts[0]
    if room in MAY_USE:
        return None if included.startswith(MAY_USE[room]) else f"{room}/ uses only {', '.join(MAY_USE[room])}"
    if room == "game" and room_included == "game":
        return fault_in_game(file.parts[1], included.split("/")[1])
    if room_included == "backend":
        return None if file.parts[:2] == ("apps", "loopride-backend") else "only its own program uses the backend"
    if room_included in ROOMS and ROOMS.index(room_included) < ROOMS.index(room):
        return f"{room_included}/ stands above {room}/"
    return None


def main():
    root = pathlib.Path(__file__).resolve().parent.parent
    files = [path for room in ROOMS + ["backend"] for path in sorted((root / room).rglob("*")) if path.suffix in (".h", ".cpp")]
    faults = 0
    for path in files:
        file = path.relative_to(root)
        for include in INCLUDE.finditer(path.read_text(encoding="utf-8")):
            problem = fault(file, include[1], include[2])
            if problem:
                faults += 1
                print(f"{file} includes {include[1]}, but {problem}")
    if not files:
        sys.exit("no files found")
    sys.exit(1 if faults else 0)


main()
