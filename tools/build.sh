# Sourced by ./play, ./test and .ci/run: installs what is missing, then builds a preset.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

install_packages() {
    local wanted missing
    wanted=$(grep -v '^#' packages.txt)
    # shellcheck disable=SC2086
    missing=$(comm -23 <(sort <<<"$wanted") <(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' $wanted 2>/dev/null | sed -n 's/^ii *//p' | sort))
    [ -z "$missing" ] && return
    echo "Installing: $(tr '\n' ' ' <<<"$missing")"
    local root=""
    [ "$(id -u)" = 0 ] || root=sudo
    $root apt-get update -qq
    # shellcheck disable=SC2086
    DEBIAN_FRONTEND=noninteractive $root apt-get install -y -qq --no-install-recommends $missing >/dev/null ||
        { echo "These packages could not be installed: $missing" >&2; exit 1; }
}

# build PRESET [TARGET ...]: says in a line what it does when there is anything to do.
build() {
    local preset=$1 log=build/$1.log
    shift
    mkdir -p build
    if [ ! -f "build/$preset/build.ninja" ]; then
        echo "Preparing the build ($preset)"
        cmake --preset "$preset" >"$log" 2>&1 || { cat "$log" >&2; echo "The build could not be prepared." >&2; exit 1; }
    fi
    NINJA_STATUS='[%f/%t] ' cmake --build "build/$preset" ${*:+--target "$@"} ||
        { echo "The build failed: the first error above is the one to mend." >&2; exit 1; }
}
