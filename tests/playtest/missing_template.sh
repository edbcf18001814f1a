# Without a page the game doesn't start: it says which one is missing, and ends with status 1.
program=$1
resources=$(dirname "$program")/resources
folder=$(mktemp -d)
trap 'rm -rf "$folder" "$folder.cloud"' EXIT
export SOLITAIRE_RESOURCES="$folder" SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy

ends_with() {
    message=$(timeout 60 "$program" --data "$folder" 2>&1)
    status=$?
    echo "$message"
    [ $status = 1 ] && echo "$message" | grep -q "cannot start: .*$1"
}

ln -s "$resources/pictures" "$folder"
ends_with 'Prefabs/.*\.json: the template is missing' || exit 1

for other in Audio Data Localization figures settings.json; do ln -s "$resources/$other" "$folder"; done
cp -r "$resources/Prefabs" "$folder"
rm "$folder/Prefabs/Pages/Common/HomePage.json"
ends_with 'Pages/Common/HomePage'
