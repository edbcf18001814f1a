# Who can't pay always finds a free way into the next level: an ad, or a ticket where there are no ads.
playtest=$(dirname "$1")/playtest

"$playtest" /dev/stdin <<PLAY || exit 1
until HomePage 3
level 45
until QuestsPopup 3
wait 0.5
tap QuestsPopup/closeButton
give Coin -999999
wait 2
tap HomePage/playButton
wait 1
tap StartGamePopup/playButton
until StorePopup/closeButton 3
wait 0.6
tap StorePopup/closeButton
until FreeCoinByWatchAdPopup/watchaAd 3
wait 0.6
tap watchaAd
until doneButton 8
wait 0.5
tap doneButton
until CollectRewardPopup/claimButton 3
wait 0.6
tap CollectRewardPopup/claimButton
until StartGamePopup/playButton 5
expect StartGamePopup/title Level 45
PLAY

# Ads that load and never open count as none.
SOLITAIRE_TEST_ADS_FAULT=Silent "$playtest" /dev/stdin <<PLAY || exit 1
until HomePage 3
wait 2
level 6
give Coin -999999
wait 2
tap HomePage/playButton
wait 1
tap StartGamePopup/playButton
until StorePopup/closeButton 3
wait 0.6
tap StorePopup/closeButton
until FreeCoinByWatchAdPopup/watchaAd 3
wait 0.6
tap watchaAd
until CollectRewardPopup/claimButton 12
expect CollectRewardPopup/remark Out of coins? The next game is on us.
wait 0.6
tap CollectRewardPopup/claimButton
until StartGamePopup/playButton 5
wait 0.6
tap StartGamePopup/playButton
until GamePage 3
PLAY

# Without ads, puzzles of days gone by cost coins: who has too few is led to the store, and back.
SOLITAIRE_ADMOB_REWARDED_UNIT_IDS= "$playtest" /dev/stdin <<PLAY || exit 1
until HomePage 3
level 20
give Coin -19500
open DailyPuzzleMainPopup
wait 1
tap 236 456
tap playDailyPuzzleButton
until StorePopup/closeButton 3
wait 0.6
tap StorePopup/closeButton
until DailyPuzzleMainPopup 3
PLAY

# A life of bad luck: without a coin before every level.
export SOLITAIRE_ADMOB_REWARDED_UNIT_IDS=
for level in 4 9 13 17 20 25 29 34 38 43 48 52 56 60; do
    cat <<PLAY
level $level
give Coin -999999
wait 3
tap HomePage/playButton
wait 1
tap StartGamePopup/playButton
until StorePopup/closeButton 3
wait 0.6
tap StorePopup/closeButton
until CollectRewardPopup/claimButton 3
wait 0.6
tap CollectRewardPopup/claimButton
until StartGamePopup/playButton 3
wait 0.6
tap StartGamePopup/playButton
until GamePage 3
wait 1
PLAY
done | { printf 'until HomePage 3\nlevel 55\nuntil MonthlyPassPopup 3\nwait 0.5\ntap MonthlyPassPopup/closeButton\nuntil QuestsPopup 3\nwait 0.5\ntap QuestsPopup/closeButton\n'; cat; } > "${TMPDIR:-/tmp}/no_coins.$$"
"$playtest" "${TMPDIR:-/tmp}/no_coins.$$"
status=$?
rm "${TMPDIR:-/tmp}/no_coins.$$"
exit $status
