# Sourced by tools/tour and ./test: plays scripts of tests/play/ and gathers what the client reports of them.
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy LP_NUM_THREADS=1

# Taps miss the middle of their targets, by each seed elsewhere; 0 hits it.
export THUMB=${THUMB:-$((RANDOM + 1))}

all_scripts() { find tests/play -name '*.play' | sort; }

# play_one CLIENT FOLDER PICTURES SCRIPT EDITION: leaves RUN.report in the folder and, when it fails, RUN.failed with the reason.
# With TRIALS, a folder, it makes those of TRIAL instead: lost, twice or ended.
play_one() {
    local client=$1 folder=$2 pictures=$3 script=$4 edition=$5 language=ar height=853 status
    [ "$edition" = wib ] && language=en height=1386
    local run="$folder/${script//\//_}.$edition"
    # The limit is in seconds of the processor: a busy machine fails no script.
    ( ulimit -t 900
      "$client" --edition $edition --lang $language --height $height --commands "$script" --report "$run.report" \
          ${pictures:+--pictures "$pictures"} ${TRIALS:+--$TRIAL "$TRIALS"} --thumb "$THUMB" >"$run.answers" ) 2>"$run.log"
    status=$?
    [ $status = 0 ] && ! grep -q '^\[SCR:ERROR\]' "$run.log" && return
    {
        echo "FAILED $script ($edition, $language, $height)"
        [ $status -gt 2 ] && echo "  ended with status $status after $(wc -l <"$run.answers") commands"
        tail -n 30 "$run.log"
    } >"$run.failed"
}

# play_all CLIENT FOLDER PICTURES SCRIPT...: each in both editions, side by side. Prints the failures, each line of the log once.
play_all() {
    local client=$1 folder=$2 pictures=$3 script; shift 3
    export -f play_one
    for script in "$@"; do printf '%s\0' "$script" yul "$script" wib; done |
        xargs -0 -r -n 2 -P "$(nproc)" bash -c 'play_one "$@"' - "$client" "$folder" "$pictures"
    find "$folder" -name '*.failed' | sort | xargs -r -d '\n' awk '!/^\[SCR:/ || !told[$0]++'
}

failures_in() { find "$1" -name '*.failed' | wc -l; }

# findings_in FOLDER: the lines of all reports, each flaw once, with the script that came upon it first.
findings_in() {
    find "$1" -name '*.report' | sort | xargs -r -d '\n' awk -F '\t' '
        $1 != "flaw" { if (!seen[$0]++) print; next }
        { split($3, words, " "); run = FILENAME; sub(/.*\/(tests_play_)?/, "", run); sub(/\.play/, "", run); sub(/\.report$/, "", run) }
        !seen[$2, words[1], words[2]]++ { print $0 " (" run ")" }'
}

# flaws_in FOLDER: all of them, a line each.
flaws_in() { findings_in "$1" | awk -F '\t' '$1 == "flaw" { print $2, $3 }'; }

# never_opened_in FOLDER CLIENT: the screens that no script has opened.
never_opened_in() { comm -13 <(findings_in "$1" | awk -F '\t' '$1 != "flaw" { print $2 }' | sort -u) <("$2" --list-panels | sort); }
