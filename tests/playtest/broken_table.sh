# A table that can't be read is reported, and the game opens all the same.
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
cp -rs "$(dirname "$1")"/resources/* "$folder"
rm "$folder/Data/LevelConf.txt"
echo broken > "$folder/Data/LevelConf.txt"
export SOLITAIRE_RESOURCES="$folder"
message=$("$(dirname "$1")"/playtest /dev/stdin 2>&1 <<'PLAY'
until HomePage 3
wait 0.5
expect TopMenu/amount 20000
tap HomePage/playButton
wait 1
tap StartGamePopup/playButton
wait 0.5
expect TopMenu/amount 20000
PLAY
)
status=$?
echo "$message"
[ $status = 0 ] && echo "$message" | grep -q 初始化静态数据
