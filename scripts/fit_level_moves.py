#!/usr/bin/env python3
"""Gives the drafts of levels as many moves as make them as hard as they say.

    measure-levels 11-20 | fit_level_moves.py

It takes the table that measure-levels prints, and leaves alone what fits already. Afterwards draft_levels.py makes
the levels anew.
"""

import re
import sys
from pathlib import Path

DRAFTS = Path(__file__).resolve().parent.parent / "content" / "level-drafts"


def main():
    fitting = {}
    for line in sys.stdin:
        print(line, end="")
        columns = [column.strip() for column in line.split("|")]
        if len(columns) > 10 and (moves := re.fullmatch(r"(\d+) (?:to (\d+)|or more)", columns[10])):
            fewest, most = int(moves[1]), int(moves[2] or moves[1])
            if not fewest <= int(columns[3]) <= most:
                fitting[columns[1]] = (fewest + most + 1) // 2
    for file in DRAFTS.glob("*.txt"):
        text = file.read_text()
        for level, moves in fitting.items():
            text = re.sub(rf"^(== {level} .*\n\w+, )\d+", rf"\g<1>{moves}", text, flags=re.MULTILINE)
        file.write_text(text)


main()
