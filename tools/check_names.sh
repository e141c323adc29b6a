#!/usr/bin/env bash
# Two types of one name in one namespace: the linker takes them for the same, without a word, and the program does
# strange things. This finds them in the headers.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit
twice=$(find engine game -name '*.h' -exec awk '
    FNR == 1 { depth = 0 }
    { code = $0; gsub(/"[^"]*"|\/\/.*/, "", code) }
    code ~ /^namespace / { space[depth] = $2 }
    code ~ /^(class|struct|enum class) [A-Za-z0-9_]+( final)?( :.*)?( \{|$)/ {
        for (i = 0; i < depth; ++i) printf "%s::", space[i]
        print ($1 == "enum" ? $3 : $2), FILENAME
    }
    { depth += gsub(/\{/, "", code); depth -= gsub(/\}/, "", code) }
    ' {} + | sort -u | awk '$1 == name { print name ":", file, $2 } { name = $1; file = $2 }')
[ -z "$twice" ] && exit
echo "Two types of one name, which the linker mixes up. Rename one of each pair:" >&2
echo "$twice" >&2
exit 1
