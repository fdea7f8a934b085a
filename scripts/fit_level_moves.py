#!/usr/bin/env python3
"""Gives levels as many moves as make them as hard as they say, in their drafts or as the editor has saved them.

    measure-levels 11-20 | fit_level_moves.py

It takes the table that measure-levels prints, and leaves alone what fits already. The next build makes the levels anew.
"""

import argparse
import re
import sys
from pathlib import Path

CONTENT = Path(__file__).resolve().parent.parent / "content"


def main():
    words = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    words.parse_args()
    if sys.stdin.isatty():
        words.error("it waits for the table of measure-levels")
    fitting, heading = {}, None
    for line in sys.stdin:
        print(line, end="")
        columns = [column.strip() for column in line.split("|")]
        heading = heading or columns
        row = dict(zip(heading, columns))
        if moves := re.fullmatch(r"(\d+) (?:to (\d+)|or more)", row.get("Moves that fit", "")):
            fewest, now = int(moves[1]), int(row["Moves"])
            most = int(moves[2] or max(fewest, now))
            if not fewest <= now <= most:
                fitting[row["Level"]] = (fewest + most + 1) // 2
    if "Moves that fit" not in (heading or []):
        words.error("this is not the table of measure-levels")
    for level, moves in fitting.items():
        # It holds instead of its draft.
        saved = CONTENT / "Levels" / f"{level}.json"
        if saved.exists():
            saved.write_text(re.sub(r'(?m)^(  "limit": )\d+', rf"\g<1>{moves}", saved.read_text()))
    for file in (CONTENT / "level-drafts").glob("*.txt"):
        text = file.read_text()
        for level, moves in fitting.items():
            text = re.sub(rf"(?ms)^(== {level}\b(?:(?!^==).)*?^\w+, )\d+", rf"\g<1>{moves}", text)
        file.write_text(text)


main()
