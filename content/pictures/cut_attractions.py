#!/usr/bin/env python3
"""Cuts drawings of attractions into the pictures that the game needs, and says how they are put together.

    cut_attractions.py OUT DRAWING.svg...

At the top level of a drawing stand groups with data-from and sometimes data-until: a stage shows those that have begun
and not yet ended, in the file's order. Stages 1 to 4 become a picture each. In the last one some groups move, so it
comes in layers: what moves, and what stands still between. "data-move" tells how:

    turn X Y SECONDS            turns round that point once in so many seconds, clockwise
    swing X Y DEGREES SECONDS   swings about that point to both sides
    bob X Y SECONDS             goes by that much, and back

The drawings are given in the order of their places. OUT gets the pixels, pictures.json for pack-pictures, and
attractions.json for the game. What is there already is left as it is, so that all builds can share it.
"""

import copy
import hashlib
import json
import pathlib
import sys
import xml.etree.ElementTree as ElementTree

import svg

LAST_STAGE = 5
# Pixels for a unit of the drawing, by its place: as large as it is seen there on a common phone.
ZOOMS = [0.68, 0.68, 0.84, 0.86, 0.86]


def shown_at(stage, group):
    return int(group.get("data-from")) <= stage <= int(group.get("data-until", LAST_STAGE))


def with_parts(group, parts):
    """The same group, holding only some of its parts."""
    cut = copy.copy(group)
    cut[:] = parts
    return cut


def layers_of(groups):
    """Pairs of a movement, or None, and the groups that make it or stand still together."""
    layers = []
    for group in groups:
        for part in group:
            move = part.get("data-move")
            if move or not layers or layers[-1][0]:
                layers.append((move, []))
            same = layers[-1][1]
            if same and same[-1][0] is group:
                same[-1][1].append(part)
            else:
                same.append((group, [part]))
    return [(move, [with_parts(group, parts) for group, parts in pieces]) for move, pieces in layers]


def movement(text):
    kind, *numbers = text.split()
    numbers = [float(number) for number in numbers]
    told = {"move": kind.capitalize(), "point": numbers[:2], "seconds": numbers[-1]}
    if kind == "swing":
        told["degrees"] = numbers[2]
    return told


def alone(drawing, groups):
    """The drawing with these groups only, and all that they refer to."""
    picture = copy.copy(drawing)
    picture[:] = [part for part in drawing if part.tag.endswith("defs")] + groups
    return picture


def main():
    out, *files = map(pathlib.Path, sys.argv[1:])
    made_of = hashlib.sha256(b"".join(file.read_bytes() for file in [pathlib.Path(__file__), *files]))
    sign = out / "made-of"
    if sign.exists() and sign.read_text() == made_of.hexdigest():
        return
    out.mkdir(parents=True, exist_ok=True)
    density, attractions = {}, []
    # A page for each stage, as the game shows only one of them at a time.
    sheets = {f"{out.name}-{stage}": [] for stage in range(1, LAST_STAGE + 1)}
    for slot, (file, zoom) in enumerate(zip(files, ZOOMS), 1):
        drawing = ElementTree.parse(file).getroot()
        groups = [part for part in drawing if part.get("data-from")]

        def add(stage, name, shown):
            svg.draw(alone(drawing, shown), zoom, out / f"{name}.png")
            density[f"{out.name}/{name}"] = zoom
            sheets[f"{out.name}-{stage}"].append(f"{out.name}/{name}")
            return f"{out.name}/{name}"

        stages = [add(stage, f"{slot}-{stage}", [group for group in groups if shown_at(stage, group)])
                  for stage in range(1, LAST_STAGE)]
        layers = []
        for number, (move, shown) in enumerate(layers_of([group for group in groups if shown_at(LAST_STAGE, group)]), 1):
            picture = add(LAST_STAGE, f"{slot}-{LAST_STAGE}-{number}", shown)
            layers.append({"picture": picture} | (movement(move) if move else {}))
        attractions.append({"stages": stages, "complete": layers})

    pictures = {"density": density, "alone": [], "sheets": sheets, "slices": {}, "pivots": {}}
    (out / "pictures.json").write_text(json.dumps(pictures), encoding="utf-8")
    (out / "attractions.json").write_text(json.dumps(attractions), encoding="utf-8")
    sign.write_text(made_of.hexdigest())


main()
