# Without a move left the table lies in the shade, a text says what is left, and what can still help takes touches.
draw() {
    for _ in $(seq "$1"); do printf 'tap -30 -610\nwait 0.6\n'; done
}

"$(dirname "$1")/playtest" /dev/stdin <<PLAY
until HomePage 3
level 9
deal 9
wait 5
$(draw 1)
wait 3
tap backTool
wait 2
$(draw 10)
wait 2
tap addFiveCardsTool
wait 4
$(draw 5)
wait 2
tap -318 514
until GuidPopup 5
wait 1
tap addFiveCardsTool
wait 5
$(draw 5)
until toolMask 5
expect noMovesText No card fits any more. Get new cards, take back a move, or give up.
tap wildTool
wait 2
expect TopMenu/amount 19104
PLAY
