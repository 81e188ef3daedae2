# Sourced by ./run, ./test and bench/run: installs what is missing and builds.
#   build FOLDER TARGET [CMAKE OPTION...]
set -uo pipefail
called_from=$PWD
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

say() { printf '%s\n' "$*" >&2; }
fail() { say "$*"; exit 1; }
# Ends as PROGRAM. Paths among its options are meant from where the script was called.
become() { local program=$PWD/$1; shift; cd "$called_from" && exec "$program" "$@"; }
trap 'exit 130' INT  # else an ended build would look like a failed one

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

# Of a long build, as the first one is, tells how far it is and about how long it still takes.
tell_progress() {
    local line from=$SECONDS told=0 every=10 ending='\n'
    [ ! -t 2 ] || every=1 ending='\r'
    while IFS= read -r line; do
        [[ $line =~ ^\[([1-9][0-9]*)/([0-9]+)\] ]] || continue
        local made=${BASH_REMATCH[1]} all=${BASH_REMATCH[2]}
        local share=$((100 * made / all)) seconds=$(((SECONDS - from) * (all - made) / made))
        (( all >= 50 && share >= told + every )) || continue
        told=$share
        printf "%3d %%, %d:%02d minutes left $ending" "$share" $((seconds / 60)) $((seconds % 60)) >&2
    done
    [ "$ending" = '\n' ] || printf '\033[K' >&2
}

build() {
    local folder=$1 target=$2; shift 2
    local log="$folder/build.log" status
    install_missing
    mkdir -p "$folder"
    { [ -f "$folder/build.ninja" ] && [ $# = 0 ] || cmake -S . -B "$folder" -G Ninja "$@"; } >"$log" 2>&1 \
        || { cat "$log" >&2; fail "Configuring failed: see above."; }
    # Ninja's own lines appear only when something fails.
    ninja -C "$folder" "$target" 2>&1 | tee -a "$log" | tell_progress
    status=$?
    awk '/^\[[0-9]+\/[0-9]+\] / { step = $0 "\n" } /warning:|CMake .*Warning/ { print step $0; step = "" }' "$log" >>"$folder/warnings.log"
    [ $status = 0 ] \
        || { grep -E 'error:|undefined (reference|symbol)|Error ' -A 2 "$log" | head -n 60 >&2; fail "Building failed: the whole log is $log"; }
}

# Whatever has warned is built anew by the next build, so that it warns until it is mended.
rebuild_what_warned() {
    [ ! -s "$1/warnings.log" ] || (cd "$1" && { echo build.ninja; sed -n 's/^\[.* //p' warnings.log; } | xargs -d '\n' touch -c -d @0)
    rm -f "$1/warnings.log"
}
