# When nothing can be saved any more, the player is told once, and once more when it works again. The cloud hears
# nothing that this computer will have forgotten.
folder=$(mktemp -d)
mkfifo "$folder/to" "$folder/from"
"$(dirname "$1")"/playtest --data "$folder/player" - < "$folder/to" > "$folder/from" &
game=$!
exec 3> "$folder/to" 4< "$folder/from"
trap 'kill $game 2>/dev/null; rm -r "$folder"' EXIT

play() {
    echo "$1" >&3
    while read -r answer <&4; do
        case $answer in
            ok) return ;;
            error:*) break ;;
            *) said=$answer ;;
        esac
    done
    echo "$1: $answer"
    exit 1
}

play "until HomePage 3"
play "level 2"
play "wait 1"
play "service get UserInfo"
before=$said
mv "$folder/player" "$folder/away"
touch "$folder/player"  # so that nobody makes a new one
play "result won 100 0"
play "until MessagePopup/messageText 3"
play "wait 1"
[ -z "$SHOTS" ] || play "shot $SHOTS/saving-fails.png"
play "expect MessagePopup/messageText Your progress can’t be saved right now. Is there room left on the disk? We keep trying."
play "tap MessagePopup/button"
play "wait 1"
play "result won 100 0"
play "wait 1"
play "result won 100 0"
play "wait 1"
echo "tap MessagePopup/button" >&3
read -r answer <&4
case $answer in
    error:*) ;;
    *) echo "told twice"; exit 1 ;;
esac
play "deal 2"
play "play"
play "wait 4"
play "service get UserInfo"
[ "$said" = "$before" ] || { echo "the cloud has heard: $said"; exit 1; }
play "tap LevelCompletePage/claimButton"
play "wait 4"
rm "$folder/player"
mv "$folder/away" "$folder/player"
play "result won 100 0"
play "wait 0.5"
[ -z "$SHOTS" ] || play "shot $SHOTS/saving-works.png"
play "expect displayText Your progress is being saved again."
