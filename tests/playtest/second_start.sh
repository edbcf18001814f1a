# Two games never share a player's folder: the second start says so and ends. A killed game keeps nobody out.
program=$1
folder=$(mktemp -d)
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
trap 'kill -9 $first 2>/dev/null; rm -rf "$folder" "$folder.cloud"' EXIT

open_game() {
    "$program" --data "$folder" & first=$!
    for _ in $(seq 300); do
        [ -e "$folder.cloud/device.json" ] && return
        kill -0 $first || return
        sleep 0.1
    done
    return 1
}

for _ in once again; do
    open_game || exit 1
    message=$(timeout 60 "$program" --data "$folder" 2>&1)
    status=$?
    echo "$message"
    [ $status = 3 ] && echo "$message" | grep -q "already open" || exit 1
    kill -9 $first
    wait $first
    rm "$folder.cloud/device.json"
done
