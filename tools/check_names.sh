#!/usr/bin/env bash
# Two classes of one name in one namespace: the linker takes them for the same, without a word, and the program does
# strange things. This finds them in the headers.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit
twice=$(find engine game -name '*.h' -exec awk '
    FNR == 1 { space = "" }
    /^namespace [a-z:_]+ *\{/ { space = $2 }
    /^(class|struct) [A-Za-z0-9_]+( final)?( :.*)?( \{|$)/ { print space "::" $2, FILENAME }
    ' {} + | sort -u | awk '$1 == name { print name ":", file, $2 } { name = $1; file = $2 }')
[ -z "$twice" ] && exit
echo "Two classes of one name, which the linker mixes up. Rename one of each pair:" >&2
echo "$twice" >&2
exit 1
