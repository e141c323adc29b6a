# shellcheck shell=bash
# Sourced by ./play, ./test and .ci/run: installs what is missing, then builds a preset.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

fail() {
    echo "$*" >&2
    exit 1
}

install_packages() {
    local wanted missing root=""
    wanted=$(grep -v '^#' packages.txt)
    # shellcheck disable=SC2086
    missing=$(comm -23 <(sort <<<"$wanted") <(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' $wanted 2>/dev/null | sed -n 's/^ii *//p' | sort))
    [ -z "$missing" ] && return
    missing=$(tr '\n' ' ' <<<"$missing")
    echo "Installing: $missing"
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "Only an administrator can do that: apt-get install $missing"
        root=sudo
    fi
    # shellcheck disable=SC2086
    { $root apt-get update -qq &&
        $root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null; } ||
        fail "These packages could not be installed: $missing"
}

# build PRESET [TARGET ...]
build() {
    local preset=$1 log=build/$1.log
    shift
    mkdir -p build
    if [ ! -f "build/$preset/build.ninja" ]; then
        echo "Preparing the build ($preset)"
        cmake --preset "$preset" >"$log" 2>&1 || { cat "$log" >&2; fail "The build could not be prepared."; }
    fi
    NINJA_STATUS='[%f/%t] ' cmake --build "build/$preset" ${1:+--target "$@"} ||
        fail "The build failed: the first error above is the one to mend."
}
