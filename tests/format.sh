#!/usr/bin/env bash
# Fails when clang-format would change a file. Skipped without it, and with another version than the one that
# formatted them, which would want things otherwise.
set -euo pipefail
cd "$(dirname "$0")/.."

if ! clang-format --version 2>/dev/null | grep -q 'version 14\.'; then
    echo "clang-format 14 is not installed"
    exit 77
fi
find . \( -path ./build -o -name node_modules \) -prune -o \( -name '*.h' -o -name '*.cpp' \) -print0 |
    xargs -0 -P "$(nproc)" -n 20 clang-format --dry-run --Werror
