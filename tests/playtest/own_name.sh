# An account brings its own name; the player's comes back when he signs out.
names=$("$(dirname "$1")/playtest" /dev/stdin <<PLAY | sed -n 's/.*nameText.*"\(.*\)"/\1/p'
until HomePage 3
level 2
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
)
set -- $names
echo "$names"
[ $# = 3 ] && [ "$1" = "$3" ] && [ "$1" != "$2" ]
