#!/usr/bin/env python3
"""Draws the small picture of each section for the park map: its landmark, complete, on a piece of its ground.

    draw_map.py OUT ZOOM LOOKS

LOOKS is tables/SectionLooks.json. OUT gets the pixels and pictures.json for pack-pictures. What is there already is
left as it is, so that all builds can share it.
"""

import concurrent.futures
import hashlib
import json
import pathlib
import re
import sys
import xml.etree.ElementTree as ElementTree

import svg

SVG = "http://www.w3.org/2000/svg"
DRAWINGS = pathlib.Path(__file__).parent
# The paved circle in the middle of every ground, with the way that leads there.
GROUND = "245 640 600 364"
LAST_STAGE = 5
# Nothing is built there: the carousel stands for all.
END = {"StarPlaza": "FirstPark-4"}


def content_of(drawing):
    return "".join(ElementTree.tostring(part, encoding="unicode") for part in drawing)


def landmark(file):
    """Its last stage, as it stands still."""
    drawing = ElementTree.parse(file).getroot()
    drawing[:] = [part for part in drawing
                  if not part.get("data-from") or int(part.get("data-until", LAST_STAGE)) >= LAST_STAGE]
    return content_of(drawing)


def compose(attraction, ground):
    """The landmark is higher than the ground that is shown."""
    return f"""<svg xmlns="{SVG}" width="396" height="300" viewBox="0 0 396 300">
        <clipPath id="map-frame"><rect y="60" width="396" height="240" rx="26"/></clipPath>
        <g clip-path="url(#map-frame)"><svg y="60" width="396" height="240" viewBox="{GROUND}">
            {content_of(ElementTree.parse(ground).getroot())}</svg></g>
        <svg x="56" y="0" width="284" height="284" viewBox="0 0 512 512">{landmark(attraction)}</svg></svg>"""


def main():
    out, zoom, looks = pathlib.Path(sys.argv[1]), sys.argv[2], pathlib.Path(sys.argv[3])
    sections = json.loads(re.sub(r"^//.*$", "", looks.read_text(encoding="utf-8"), flags=re.M))
    pictures = {}
    for name, look in sections.items():
        drawing = END.get(look["attractions"], look["attractions"] + "-3")
        pictures[name] = compose(DRAWINGS / "attractions" / f"{drawing}.svg",
                                 DRAWINGS / "backgrounds" / f"{look['ground']}.svg")
    made_of = hashlib.sha256((zoom + "".join(pictures.values())).encode()).hexdigest()
    sign = out / "made-of"
    if sign.exists() and sign.read_text() == made_of:
        return
    out.mkdir(parents=True, exist_ok=True)

    def draw(name):
        svg.draw(ElementTree.fromstring(pictures[name]), float(zoom), out / f"{name}.png")

    with concurrent.futures.ThreadPoolExecutor() as hands:
        list(hands.map(draw, pictures))
    names = [f"{out.name}/{name}" for name in pictures]
    listed = {"density": {out.name: float(zoom)}, "alone": [], "sheets": {out.name: names}, "slices": {}, "pivots": {}}
    (out / "pictures.json").write_text(json.dumps(listed), encoding="utf-8")
    sign.write_text(made_of)


main()
