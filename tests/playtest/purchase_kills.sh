# Kills the game at random moments between "Buy" and the coins on the counter, in one folder again and again. Each
# order that the store has in its books must have brought its coins once. `purchase_kills.sh GAME 200` kills longer.
kills=${2:-4}
folder=$(mktemp -d)
mkfifo "$folder/to" "$folder/from"
trap 'kill -9 $game 2>/dev/null; rm -r "$folder"' EXIT

start() {
    "$(dirname "$1")"/playtest --data "$folder/player" - < "$folder/to" > "$folder/from" &
    game=$!
    exec 3> "$folder/to" 4< "$folder/from"
}

# Prints what the game answers; fails with the command.
play() {
    echo "$1" >&3
    while read -r answer <&4; do
        case $answer in
            ok) return 0 ;;
            error:*) return 1 ;;
            Coin*) coins=${answer#Coin } ;;
        esac
    done
    return 1
}

must() {
    play "$1" && return
    echo "kill $kill: $1: $answer"
    exit 1
}

moment() { od -An -N3 -tu1 /dev/urandom | awk '{ print ($1 < 190 ? 0.12 : 1.2) * ($2 * 256 + $3) / 65536 }'; }

late=0
for kill in $(seq 0 "$kills"); do
    grep -q '"purchaseState":0' "$folder/player.cloud/billing" 2>/dev/null && late=$((late + 1))
    start "$1"
    must "until HomePage 5"
    must "level 12"
    must "wait 3"
    play "tap CollectRewardPopup/claimButton"  # the goods of the last run
    must "wait 3"
    must "owns"
    orders=$(cat "$folder/player.cloud/billing" 2>/dev/null | grep -o '"orderId"' | wc -l)
    if [ "$coins" != $((20000 + 55000 * orders)) ]; then
        echo "after kill $kill: $coins coins for $orders orders"
        exit 1
    fi
    must "tap storeButton"
    must "until deal_offer_1"
    must "wait 1"
    must "tap deal_offer_1"
    must "until buyButton"
    must "wait 0.5"
    printf 'tap buyButton\nwait 1.5\ntap CollectRewardPopup/claimButton\nwait 3\n' >&3
    sleep "$(moment)"
    kill -9 $game
    wait $game 2>/dev/null
    exec 3>&- 4<&-
done
echo "$kills kills, $orders orders, $late of them granted by the next start: each once"
