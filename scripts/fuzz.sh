#!/usr/bin/env bash
# Gives broken input to whatever reads files, answers and requests; what it learns on the way stays in build/fuzz.
#
#   scripts/fuzz.sh                 all readers, for ten seconds each
#   scripts/fuzz.sh NAME [SECONDS]  one of tests/fuzz for a minute, or as long as you like
set -euo pipefail

cd "$(dirname "$(readlink -f "$0")")/.."
. scripts/build.sh
takes 2 "$@"
if [[ $# != 0 && ! -f tests/fuzz/$1.cpp ]]; then
    say "fuzz.sh: there is no reader '$1', but these: $(cd tests/fuzz && echo *.cpp | sed 's/\.cpp//g')"
    exit 2
fi
install_packages
if [[ $# == 0 ]]; then
    build fuzz fuzz
    exec ctest --preset fuzz --output-on-failure
fi
build fuzz "fuzz-$1"
exec "build/fuzz/tests/fuzz-$1" -max_total_time="${2-60}" -max_len=65536 "build/fuzz/tests/found-$1" "tests/fuzz/seeds/$1"
