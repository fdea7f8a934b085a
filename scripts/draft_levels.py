#!/usr/bin/env python3
"""Turns the drafts in content/level-drafts into levels, a file each. The build calls it.

A draft begins with its number and what it is about, and goes on with lines of these kinds:

    == 12 Crates in the corners
    Medium, 24 moves                   how hard it is meant to be; "60 seconds" is a level against the clock
    colors: Red Blue Green Yellow      these four if nothing is said
    goals: Crate all, Red 30           the most urgent first; "all" counts what the board holds
    x = Crate 2                        what a letter on the board stands for, and its health
    z = Crate 1 + Grass 1              something lying over or under another piece
    D = DuckTarget 1 group 2           blocks that go together
    J = Jellyfish Red                  a block's colour, or the direction of a confetti machine
    G = GiftWrap Red 18                covers all cells with its letter
    drops: Snowcone 8%                 what else falls from the top, anywhere or "in 1 4 7"
    board:
    _..x.._                            the rows from the top down

Letters that mean the same in most drafts stand in letters.txt. All other texts there hold drafts.
"""

import argparse
import json
import re
import sys
from pathlib import Path

DRAFTS = Path(__file__).resolve().parent.parent / "content" / "level-drafts"
COLORS = ["Blue", "Green", "Purple", "Red", "Yellow"]
POWERUPS = ["HorizontalFirework", "VerticalFirework", "TNT", "ColorOrb", "WingedBomb"]
MOVING_GOALS = ["Snowcone", "CandyApple", "Goldfish", "TeddyBear", "Popcorn", "WhackAMole", "HardCandy", "CrystalBall"]
ELEMENTS = ["Grass", "CottonCandy", "GiftWrap", "Sand"]
OVER = ["CottonCandy", "GiftWrap"]
# Columns and rows of the blocks that fill more than one cell.
SIZES = {"MilkBottles": (2, 2), "Freezer": (2, 2), "IceCreamDisplay": (2, 2), "TeddyBearBasket": (2, 2),
         "PopcornBucket": (2, 2), "FireworkBox": (2, 2), "SandCastle": (2, 2), "Pinata": (2, 2),
         "PlushieMachine": (2, 3), "Jellyfish": (3, 3)}
# How many of their kind they count for.
PARTS = {"MilkBottles": 6, "IceCreamDisplay": 4, "FireworkBox": 8, "PlushieMachine": 8, "Jellyfish": 6}
DROP = re.compile(rf"drops: ({'|'.join(POWERUPS + MOVING_GOALS)}) (\d+)%( health \d+)?( in [\d ]+)?")
# One of the things that a letter stands for.
LAYER = re.compile(r"Jellyfish \w+|ConfettiMachine (Left|Right|Up|Down)|GiftWrap \w+ \d+|"
                   r"(?!Jellyfish|ConfettiMachine|GiftWrap)(\.|\w+)( \d+)?( group \d+)?")


def tag(name, **fields):
    return {"$type": "Rivoze.Source.Match3." + name, **fields}


def cells_of(record):
    return [{"X": x, "Y": y} for x, y in record]


class Draft:
    def __init__(self, text, letters):
        title, *lines = text.strip("\n").split("\n")
        self.number = int(title.split()[0])
        self.limit = None
        self.colors = ["Red", "Blue", "Green", "Yellow"]
        self.letters = dict(letters)
        self.goals, self.drops = [], []
        board = lines.index("board:") if "board:" in lines else len(lines)
        for line in lines[:board]:
            self.read(line.strip())
        if not self.limit:
            self.refuse("how hard is it, and how long? A line such as \"Medium, 24 moves\" is missing")
        rows = [row for row in lines[board + 1:] if row]
        if not rows:
            self.refuse("its last lines must be \"board:\" and the rows")
        self.width, self.height = len(rows[0]), len(rows)
        if any(len(row) != self.width for row in rows):
            self.refuse("its rows are not all as long as the first")
        self.rows = rows[::-1]  # they are counted from the ground
        self.ids = 0

    def refuse(self, why):
        sys.exit(f"Level {self.number}: {why}")

    def read(self, line):
        if limit := re.fullmatch(r"(Easy|Medium|Hard|VeryHard), (\d+) (moves|seconds)", line):
            self.difficulty, self.limit = limit[1], int(limit[2])
            self.limit_type = "Moves" if limit[3] == "moves" else "Time"
        elif line.startswith("colors: "):
            self.colors = line.split()[1:]
        elif re.fullmatch(r"goals: \w+ (\d+|all)(, \w+ (\d+|all))*", line):
            self.goals = [goal.split() for goal in line[7:].split(", ")]
        elif drop := DROP.fullmatch(line):
            columns = [int(column) for column in (drop[4] or "").split()[1:]]
            self.drops.append((drop[1], int(drop[2]) / 100, int((drop[3] or "1").split()[-1]), columns))
        elif line[1:4] == " = " and all(map(LAYER.fullmatch, line[4:].split(" + "))):
            self.letters[line[0]] = line[4:]
        elif line:
            self.refuse(f"what does this mean? {line}")

    def next_id(self):
        self.ids += 1
        return str(self.ids)

    def piece(self, words):
        """A record for a piece that stands in one cell."""
        name, health = words[0], next((int(word) for word in words[1:2] if word.isdigit()), 1)
        if name in ("Hole", "Empty", "Floor"):
            return tag(name + "Tile")
        if name in (".", "RandomCandy"):
            return tag("CandyTile", type="RandomCandy", startHP=1)
        if name in COLORS:
            return tag("CandyTile", type=name + "Candy", startHP=1)
        if name in POWERUPS:
            return tag("PowerupTile", type=name, startHP=1)
        if name in MOVING_GOALS:
            return tag("MovingGoalLevelTile", type=name, startHP=health)
        group = int(words[words.index("group") + 1]) if "group" in words else -1
        return tag("SpecialBlockTile", type=name, startHP=health, groupNumber=group)

    def place(self):
        self.tiles = [None] * (self.width * self.height)
        for y, row in enumerate(self.rows):
            for x, letter in enumerate(row):
                if self.tiles[x + y * self.width] is not None:
                    continue
                if letter not in self.letters:
                    self.refuse(f"what is {letter}?")
                layers = [layer.split() for layer in self.letters[letter].split(" + ")]
                if layers[0][0] in ELEMENTS:
                    layers.insert(0, ["."])
                kind = layers[0]
                if kind[0] in SIZES or kind[0] == "ConfettiMachine":
                    self.place_wide(x, y, letter, kind)
                    continue
                self.tiles[x + y * self.width] = self.piece(kind)
                for layer in layers[1:]:
                    self.lay(x, y, letter, layer)

    def run(self, letter):
        return [(x, y) for y, row in enumerate(self.rows) for x, there in enumerate(row) if there == letter]

    def share(self, record, cells):
        """All cells hold the same record, which stands in full in the first."""
        identity = self.next_id()
        for i, (x, y) in enumerate(cells):
            self.tiles[x + y * self.width] = {"$id": identity, **record} if i == 0 else {"$ref": identity}

    def place_wide(self, x, y, letter, kind):
        name = kind[0]
        machine = name == "ConfettiMachine"
        if machine:
            cells = self.run(letter)
            columns, rows = len({x for x, y in cells}), len({y for x, y in cells})
        else:
            columns, rows = SIZES[name]
            cells = [(x + i, y + j) for j in range(rows) for i in range(columns)]
            if any(x >= self.width or y >= self.height or self.rows[y][x] != letter for x, y in cells):
                self.refuse(f"{name} fills {columns} x {rows} cells")
        root = cells[-1] if machine and kind[1] in ("Left", "Down") else cells[0]
        health = len(cells) - 1 if machine else int(kind[1]) if kind[1:] and kind[1].isdigit() else 1
        fields = dict(type=name, startHP=health, groupNumber=-1, rootIndex=root[0] + root[1] * self.width,
                      sizeX=columns, sizeY=rows, coords=cells_of(cells))
        if machine:
            self.share(tag("ConfettiMachineTileMulti", **fields, direction=kind[1]), cells)
        elif name == "Jellyfish":
            self.share(tag("JellyfishTileMulti", **fields, color=kind[1]), cells)
        else:
            self.share(tag("SpecialBlockTileMulti", **fields), cells)

    def lay(self, x, y, letter, layer):
        name, tile = layer[0], self.tiles[x + y * self.width]
        place = 1 if name in OVER else -1
        if name != "GiftWrap":
            health = int(layer[1]) if layer[1:] else 1
            element = dict(elementType=name, layer=place, startHP=health)
        elif (x, y) == (cells := self.run(letter))[0]:
            self.wraps = getattr(self, "wraps", {}) | {letter: self.next_id()}
            element = {"$id": self.wraps[letter]} | tag(
                "LevelGiftWrap", elementType=name, layer=place, startHP=int(layer[2]), rootIndex=x + y * self.width,
                sizeX=len({x for x, y in cells}), sizeY=len({y for x, y in cells}), coords=cells_of(cells),
                color=layer[1])
        else:
            element = {"$ref": self.wraps[letter]}
        tile.setdefault("Elements", []).append(element)

    def count(self, kind):
        """How many of a kind the board holds."""
        found = 0
        for tile in self.tiles:
            found += tile.get("type") == kind or kind == "ColorCrate" and tile.get("type") in [
                color + "Crate" for color in COLORS]
            found += sum(element.get("elementType") == kind for element in tile.get("Elements", []))
        return found * PARTS.get(kind, 1)

    def goal(self, priority, kind, amount):
        amount = self.count(kind) if amount == "all" else int(amount)
        if kind in COLORS:
            return tag("CollectCandyGoal", priority=priority, amount=amount, candyType=kind)
        if kind in ELEMENTS:
            return tag("CollectElementGoal", priority=priority, amount=amount, elementType=kind)
        if kind in MOVING_GOALS:
            return tag("CollectMovingGoal", priority=priority, amount=amount, movingGoalType=kind)
        return tag("CollectSpecialBlockGoal", priority=priority, amount=amount, specialBlockType=kind)

    def spawner(self, x, y):
        rest = {"Type": 0, "Detail": 5, "HP": 1, "Chance": 1.0, "Max": -1}
        items = []
        for name, chance, health, columns in self.drops:
            if columns and x + 1 not in columns:
                continue
            of_powerups = name in POWERUPS
            kinds = POWERUPS if of_powerups else MOVING_GOALS
            items.append({"Type": 1 if of_powerups else 2, "Detail": kinds.index(name), "HP": health, "Chance": chance,
                          "Max": -1})
            rest["Chance"] = round(rest["Chance"] - chance, 3)
        return {"x": x, "y": y, "lastTileSpawned": None, "Items": [rest, *items], "Queue": []}

    def spawners(self):
        """On the top cell of each column."""
        spawners = [None] * len(self.tiles)
        for x in range(self.width):
            for y in reversed(range(self.height)):
                if self.rows[y][x] not in "_#":
                    spawners[x + y * self.width] = self.spawner(x, y)
                    break
        return spawners

    def text(self):
        self.place()
        goals = [self.goal(i, *goal) for i, goal in enumerate(self.goals)]
        lists = {"goals": goals, "tiles": self.tiles, "spawners": self.spawners()}
        head = {"id": str(self.number), "width": self.width, "height": self.height, "limitType": self.limit_type,
                "limit": self.limit, "levelDifficulty": self.difficulty, "availableColors": self.colors}
        return json.dumps({**head, **lists}, separators=(",", ":"))


def main():
    words = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    words.add_argument("folder", type=Path, help="gets the levels, instead of all that it has")
    folder = words.parse_args().folder
    levels = {}
    letters = dict(line.split(" = ") for line in (DRAFTS / "letters.txt").read_text().splitlines() if line)
    for file in sorted(set(DRAFTS.glob("*.txt")) - {DRAFTS / "letters.txt"}):
        before, *texts = re.split(r"^== (?=\d+\s)", file.read_text(), flags=re.MULTILINE)
        if before.strip():
            sys.exit(f"{file.name}: a draft begins with \"==\" and its number")
        for draft in (Draft(text, letters) for text in texts):
            if draft.number in levels:
                draft.refuse(f"there are two drafts, and one is in {file.name}")
            levels[draft.number] = draft.text()
    # Not before all are right: the others stay if one is refused.
    folder.mkdir(parents=True, exist_ok=True)
    for old in folder.glob("[0-9]*.json"):
        old.unlink()
    for number, text in levels.items():
        (folder / f"{number}.json").write_text(text)


main()
