# A new name stays, whatever happens. An account brings its own; the player's comes back when he signs out.
script=$(mktemp)
trap 'rm "$script"' EXIT
cat > "$script" <<PLAY
until HomePage 3
level 2
wait 1
tap setingButton
wait 1
tree SettingPopup/nameText
tap editProfile
wait 1
tap inputText
type x
tap confirmButton
wait 0.5
kill
until HomePage 3
wait 1
tap setingButton
wait 1
tree SettingPopup/nameText
tap facebookButton
until person1002 3
tap person1002
wait 2
tree SettingPopup/nameText
tap facebookButton
wait 1
tree SettingPopup/nameText
PLAY
names=$("$(dirname "$1")/playtest" "$script" | sed -n 's/.*nameText.*"\(.*\)"/\1/p')
set -- $names
echo "$names"
[ $# = 4 ] && [ "$2" = "$1x" ] && [ "$3" != "$2" ] && [ "$4" = "$2" ]
