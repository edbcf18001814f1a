# The back key closes every popup as its X does, without paying, spending or losing anything.
playtest=$(dirname "$1")/playtest
pages=$(sed -n 's/.*"Name": "\([A-Za-z]*\)", "IsPopup": true.*/\1/p' "$(dirname "$0")/../../resources/tables/UIConf.json")

closes() { # PAGE [INPUT]: afterwards home can be touched again
    echo "open $*"
    echo "wait 4
back
wait 1.5
tap setingButton
wait 1
back
wait 1"
}

{
    echo "until setingButton 5
level 12
wait 1"
    for page in $pages; do
        case $page in
        # They bring messages and rewards, and go by themselves; or only another page can open them.
        TopMessagePopup | QuestsFinishMessagePopup | RewardCollectAnimPopup | GuidPopup) ;;
        AssetIncomePopup | AssetProgressRewardPopup | GiftPackagePopup | DailyPuzzleOverPopup | GroupLeaderboardPopup) ;;
        # Tested below.
        DialoguePopup | LotteryPopup | SynchronizePopup | CollectRewardPopup | GroupLeaderboardRewardPopup) ;;
        RewardBoxCollectAnimPopup | DailyRewardPopup | BuyCardSkinlPopup | BuyBoosterToolPopup) ;;
        StoryBookPopup | KlondikeQuitPopup | QuestionContinueGamePopup) closes "$page" '[1]' ;;
        GetKlondikeToolPopup) closes "$page" '["MagicTool"]' ;;
        *) closes "$page" ;;
        esac
    done
    cat <<'PLAY'
expect TopMenu/amount 20000

# A page that another one leads back to.
open BuyCardSkinlPopup
wait 1
back
until PauseInGamePopup/musicButton
wait 1
back
wait 1

# What was won is collected, once.
open CollectRewardPopup ["Coin", 500, 200]
wait 3
back
back
wait 4
open RewardBoxCollectAnimPopup ["Coin", 70, 200]
wait 1
back
wait 5
back
wait 4
expect TopMenu/amount 20570

# A talk is not lost by a key, nor a choice made by it. The safe answer to "Are you sure?" is no.
open DialoguePopup [101]
wait 2
back
wait 2
tap skipButton
wait 2
open SynchronizePopup [3, 4, 5, 6]
wait 2
back
wait 1
tap cloudButton
wait 1
back
wait 1
tap localButton
wait 1
tap confirmButton
wait 3

# Nor does it end a level, and a row of wins with it.
level 15
wins 4
result won 10 0
wait 12
deal 15
wait 6
tap menuButton
wait 1
tap quitButton
wait 1
tap giveupButton
until KeepWinPopup/giveUpButton
wait 1
back
wait 3
tap menuButton
PLAY
} | "$playtest" /dev/stdin
