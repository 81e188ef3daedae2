# Sourced by ./run, ./test and bench/run: installs what is missing and builds.
#   build FOLDER TARGET [CMAKE OPTION...]
set -uo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

say() { printf '%s\n' "$*" >&2; }
fail() { say "$*"; exit 1; }

install_missing() {
    local missing
    command -v dpkg-query >/dev/null || fail "This is not Debian: install the equivalents of tools/packages.txt, then run cmake yourself."
    missing=$(comm -23 <(tr ' ' '\n' < tools/packages.txt | sort -u | sed '/^$/d') \
                       <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0
    say "Installing: $(tr '\n' ' ' <<<"$missing")"
    local root=""
    [ "$(id -u)" = 0 ] || root=sudo
    { $root apt-get update -qq && DEBIAN_FRONTEND=noninteractive $root apt-get install -y -qq --no-install-recommends $missing; } >/tmp/install.$$.log 2>&1 \
        || fail "Installing failed: $(tail -n 2 /tmp/install.$$.log | tr '\n' ' ')(whole log: /tmp/install.$$.log). Install them by hand, then start again."
    rm -f /tmp/install.$$.log
}

build() {
    local folder=$1 target=$2; shift 2
    install_missing
    [ -f "$folder/build.ninja" ] && [ $# = 0 ] || cmake -S . -B "$folder" -G Ninja "$@" >"/tmp/cmake.$$.log" 2>&1 \
        || { cat "/tmp/cmake.$$.log" >&2; fail "Configuring failed: see above."; }
    rm -f "/tmp/cmake.$$.log"
    # Quiet while all is well: ninja's own lines appear only when something fails.
    ninja -C "$folder" "$target" >"$folder/build.log" 2>&1 \
        || { grep -E 'error:|undefined (reference|symbol)|Error ' -A 2 "$folder/build.log" | head -n 60 >&2; fail "Building failed: the whole log is $folder/build.log"; }
}
