#!/usr/bin/env python3
"""Runs the tests of build folders side by side, shows what those that failed said, and sums up."""

import argparse
import os
import re
import subprocess
import sys
import time
import xml.etree.ElementTree as ElementTree

# In seconds. Ends only what hangs: on a busy machine the longest tests take many minutes.
LONGEST_TEST = 1200

# Enough to find the fault by; a sanitizer's report stands at the end.
LONGEST_OUTPUT = 6000


def follow(lines):
    """What ctest says. After each tenth of the tests it is told how far they are."""
    said, told = [], 0
    for line in lines:
        said.append(line)
        if place := re.match(r" *(\d+)/(\d+) Test", line):
            tenths = 10 * int(place[1]) // int(place[2])
            if tenths > told:
                print(f"{place[1]} of {place[2]} tests", flush=True)
            told = tenths
    return "".join(said)


def run(folder):
    """The results of one folder's tests, as elements of JUnit's XML."""
    report = os.path.abspath(os.path.join(folder, "tests.xml"))
    if os.path.exists(report):
        os.remove(report)
    command = ["ctest", "--test-dir", folder, "--parallel", str(os.cpu_count()), "--timeout", str(LONGEST_TEST),
               "--no-tests=error", "--output-junit", report]
    with subprocess.Popen(command, stdin=subprocess.DEVNULL, stdout=subprocess.PIPE, stderr=subprocess.STDOUT,
                          text=True) as testing:
        said = follow(testing.stdout)
    results = ElementTree.parse(report).getroot().findall("testcase") if os.path.exists(report) else []
    if not results:
        sys.exit(f"{said}\nNo test ran in {folder}")
    return results


def main():
    words = argparse.ArgumentParser(description=__doc__)
    words.add_argument("folders", nargs="+", metavar="FOLDER", help="build/check, say")
    folders = words.parse_args().folders
    passed, failed, skipped = [], [], []
    began = time.monotonic()
    for folder in folders:
        print(f"Testing in {folder}", flush=True)
        for test in run(folder):
            status = test.get("status")
            {"run": passed, "notrun": skipped, "disabled": skipped}.get(status, failed).append(test)
    for test in failed:
        output = test.findtext("system-out") or ""
        print(f"\n--- {test.get('name')} failed after {float(test.get('time')):.0f} s\n{output[-LONGEST_OUTPUT:].strip()}")
    print(f"\nThe tests took {time.monotonic() - began:.0f} s")
    print(f"{len(passed)} passed, {len(failed)} failed, {len(skipped)} skipped")
    sys.exit(1 if failed else 0)


main()
