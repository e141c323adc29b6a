#!/usr/bin/env bash
# Whoever has clang-format as Debian 12 has it (others put some lines differently) hears which lines it would change,
# in files that are newer than the last check.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit
clang-format --version 2>/dev/null | grep -q 'version 14\.' || exit 0
checked=build/formatted
mkdir -p build
touch "$checked.now"
find engine game tests \( -name '*.cpp' -o -name '*.h' \) $([ -f "$checked" ] && echo "-newer $checked") -print0 |
    xargs -0 -r -n 50 -P "$(nproc)" clang-format --dry-run --Werror || {
    echo "These lines are not in the project's form: clang-format -i FILE puts them right." >&2
    exit 1
}
mv "$checked.now" "$checked"
