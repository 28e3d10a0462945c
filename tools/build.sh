# For run and test. build PRESET [PACKAGE...]: installs the Debian packages that are missing and builds what has changed.

tools=(g++ cmake ninja-build pkgconf llvm lld)
libraries=(libexpat1-dev libcairo2-dev libfreetype-dev libpng-dev fonts-liberation)  # of the stand-in for Windows

install_missing() {
    command -v dpkg-query >/dev/null || return 0  # another system: whoever uses it brings the tools
    local package missing=()
    for package in "$@"; do
        [ "$(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
    done
    [ ${#missing[@]} -gt 0 ] || return 0

    echo "Installing ${missing[*]} ..."
    local log as_root=()
    log=$(mktemp)
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    if ! { "${as_root[@]}" apt-get update && "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
               apt-get install -y --no-install-recommends "${missing[@]}"; } >"$log" 2>&1; then
        tail -20 "$log" >&2
        echo "These packages could not be installed: ${missing[*]}" >&2
        exit 1
    fi
    rm "$log"
}

build() {
    local preset=$1 log
    shift
    install_missing "${tools[@]}" "${libraries[@]}" "$@"
    if [ CMakePresets.json -nt "build/$preset/build.ninja" ]; then
        echo "Building the $preset version; the first time takes some minutes ..."
        log=$(mktemp)
        cmake --preset "$preset" >"$log" 2>&1 || { cat "$log" >&2; exit 1; }
        touch "build/$preset/build.ninja"
        rm "$log"
    fi
    cmake --build --preset "$preset" -- --quiet 2>&1 | sed -E '/^-- |^ninja: no work/d'
}
