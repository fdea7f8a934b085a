#!/usr/bin/env python3
"""Runs the tests of build folders side by side, shows what those that failed said, and sums up.

    run_tests.py FOLDER...
"""

import os
import subprocess
import sys
import time
import xml.etree.ElementTree as ElementTree

# Enough to find the fault by; a sanitizer's report stands at the end.
LONGEST_OUTPUT = 6000


def run(folder):
    """The results of one folder's tests, as elements of JUnit's XML."""
    report = os.path.abspath(os.path.join(folder, "tests.xml"))
    if os.path.exists(report):
        os.remove(report)
    command = ["ctest", "--test-dir", folder, "--parallel", str(os.cpu_count()), "--timeout", "300",
               "--no-tests=error", "--output-junit", report]
    ended = subprocess.run(command, stdin=subprocess.DEVNULL, stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True)
    results = ElementTree.parse(report).getroot().findall("testcase") if os.path.exists(report) else []
    if not results:
        sys.exit(f"{ended.stdout}\nNo test ran in {folder}")
    return results


def main():
    passed, failed, skipped = [], [], []
    began = time.monotonic()
    for folder in sys.argv[1:]:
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
