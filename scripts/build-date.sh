#!/bin/sh
# Tells when the game was made: at its last change, or at the time that SOURCE_DATE_EPOCH says. So the same sources
# always make the same game.
time=${SOURCE_DATE_EPOCH:-$(git log -1 --format=%ct 2>/dev/null)}
[ -z "$time" ] || echo "BuildDate: $(date -u -d "@$time" +%Y-%m-%dT%H:%M:%SZ)"
