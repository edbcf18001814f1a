# A table that can't be read is reported, and the game opens all the same. A level that can't start costs nothing.
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
resources=$(dirname "$1")/resources
export SOLITAIRE_RESOURCES="$folder"

opens_without() {
    rm -rf "$folder"/*
    cp -rs "$resources"/* "$folder"
    rm "$folder/Data/$1"
    echo broken > "$folder/Data/$1"
    message=$("$(dirname "$resources")"/playtest /dev/stdin 2>&1 <<'PLAY'
until HomePage 3
level 2
wait 1
expect TopMenu/amount 20000
open StartGamePopup
wait 1
tap StartGamePopup/playButton
until HomePage 1
wait 0.5
expect TopMenu/amount 20000
PLAY
    )
    status=$?
    echo "$message"
    [ $status = 0 ] && echo "$message" | grep -q 初始化静态数据
}

opens_without LevelConf.txt && opens_without StreakConf.txt && opens_without IllustrationFragmentConf.txt
