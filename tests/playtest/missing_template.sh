# Without a template the program doesn't start: it says which one is missing, and ends with status 1.
program=$1
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
ln -s "$(dirname "$program")/resources/pictures" "$folder"
export SOLITAIRE_RESOURCES="$folder" SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
message=$("$program" --data "$folder" 2>&1)
status=$?
echo "$message"
[ $status = 1 ] && echo "$message" | grep -q 'cannot start: .*Prefabs/.*\.json: the template is missing'
