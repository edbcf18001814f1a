# Each account's copy in the cloud bears the name of its own person, also when another has signed in before.
"$(dirname "$1")/playtest" /dev/stdin <<PLAY | grep -qF "\u7F8E\u73B2"  # 美玲
until HomePage 3
level 2
wait 1
tap setingButton
wait 1
tap facebookButton
until person1002 3
tap person1002
wait 2
tap facebookButton
wait 1
tap facebookButton
until person1004 3
tap person1004
wait 3
service get UserInfo/fb_1004/Name
PLAY
