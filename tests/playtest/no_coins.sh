# Who can't pay, and finds the store closed, sees his level again and has lost nothing.
export SOLITAIRE_OFFLINE=yes
"$(dirname "$1")"/playtest /dev/stdin <<'PLAY'
until HomePage 3
level 2
give Coin -19950
wait 0.5
tap HomePage/playButton
wait 0.6
tap StartGamePopup/playButton
wait 0.6
expect TopMenu/amount 50
expect StartGamePopup/title Level 2
tap closeButton
wait 0.6
tap setingButton
PLAY
