# A table that can't be read is reported, and the game opens all the same. A level that can't start costs nothing.
folder=$(mktemp -d)
trap 'rm -r "$folder" "$folder".*' EXIT
resources=$(dirname "$1")/resources
export SOLITAIRE_RESOURCES="$folder"

opens_without() {
    rm -rf "$folder"/*
    ln -s "$resources"/* "$folder"
    rm "$folder/Data"
    cp -rs "$resources/Data" "$folder"
    rm "$folder/Data/$1"
    echo broken > "$folder/Data/$1"
    message=$("$(dirname "$resources")"/playtest "$2" 2>&1)
    status=$?
    echo "$message"
    [ $status = 0 ] && echo "$message" | grep -q 初始化静态数据
}

cat > "$folder.play" <<'PLAY'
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
# The story's page shows a chapter without pieces.
cat > "$folder.story.play" <<'PLAY'
until HomePage 3
level 2
wait 1
tap storyButton
until StoryMainPopup 3
wait 1
PLAY

opens_without LevelConf.txt "$folder.play" && opens_without StreakConf.txt "$folder.play" &&
    opens_without IllustrationFragmentConf.txt "$folder.story.play"
