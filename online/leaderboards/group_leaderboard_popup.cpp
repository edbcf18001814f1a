/*
 * Draws the board of a group round and animates the player's line when his place changes. News
 * from the manager goes through Renew into the DisplayData coroutine, which fills the rows and
 * then either scrolls or calls Travel. The player has three views: his row in the list, a copy
 * pinned to the edge when that row is out of sight, and a traveller that moves between places.
 * isOpen, hasNews and RankAniming keep these steps out of each other's way. Closing the board is
 * what collects the reward.
 */
#include "online/leaderboards/group_leaderboard_popup.h"

#include <algorithm>

#include "engine/layout/groups.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/message_hub.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/widgets/loading_mask_layer.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/accounts.h"
#include "game/data/tables/res_path.h"
#include "online/leaderboards/board_text.h"
#include "online/leaderboards/group_leaderboard_manager.h"

namespace Game {

COMPONENT(GroupLeaderBoardItemUI)
COMPONENT(GroupLeaderBoardPopup)

namespace {

constexpr size_t LongestName = 25;

GroupLeaderboardManager& Round() {
    return GroupLeaderboardManager::Instance();
}

bool IsMe(const GroupLeaderBoardEntity& row) {
    return row.Id == UserInfoEx::GetKey(UserInfo::Instance());
}

}  // namespace

// ---- a line

void GroupLeaderBoardItemUI::Initial(const GroupLeaderBoardEntity& row, std::function<void()> click,
                                     std::function<void()> rewardClick) {
    Data = row;
    // A row is filled again with later news, so the old listeners must go first, or one click
    // would run several handlers.
    RemoveAllListeners();
    AddListener(std::move(click));
    rewardContainer->RemoveAllListeners();
    rewardContainer->AddListener(std::move(rewardClick));
    UpdateUI();
    ShowRank(row.Rank);
}

void GroupLeaderBoardItemUI::UpdateUI() {
    const Sprite* head = ICacheHelper::Current().GetHeadImage(Data.Id, Data.Image, "LeaderBoard");
    headImage->SetSprite(head ? head : CommSprite::UnknownHead(Data.Id));
    nameText->SetText(ShownName(Data.Name, LongestName));
    ShowScore(Data.Score);
    Bkg()->SetSprite(IsMe(Data) ? CommSprite::GroupLeaderboardMyBkg()
                                : CommSprite::GroupLeaderboardDefaultBkg());
}

void GroupLeaderBoardItemUI::ShowScore(int score) {
    scoreText->SetText(LocalizedNumber(score));
}

void GroupLeaderBoardItemUI::ShowRank(int rank) {
    // A badge replaces the number. Below 1 there is no place, so there is no badge and the number
    // is blank.
    const Sprite* badge = rank >= 1 ? CommSprite::RankBadge(rank) : nullptr;
    rankImage->GetNode().SetActive(badge);
    if (badge) rankImage->SetSprite(badge);
    rankNumText->SetActive(!badge);
    rankNumText->SetText(rank < 1 ? "" : std::to_string(rank));
    ShowReward(rank);
}

void GroupLeaderBoardItemUI::ShowReward(int rank) {
    const Rewards reward = GroupRules::RewardOf(rank);
    const auto coins = reward.find(RewardType::Coin);
    const bool pays = rank >= 1 && coins != reward.end();
    rewardContainer->GetNode().SetActive(pays);
    if (!pays) return;
    constexpr int boxes = 3;
    // The first three places get boxes, counted backwards: place 1 takes box 2, place 3 takes box
    // 0. From place 4 on, the coin is shown.
    rewardImage->SetSprite(rank <= boxes ? CommSprite::TreasureBox(boxes - rank).boxClosed
                                         : CommSprite::GetRewardSprite(RewardType::Coin));
    coinText->SetText(LocalizedNumber(coins->second));
}

// ---- the board

std::string GroupLeaderBoardPopup::Id() const {
    return PageId::GroupLeaderboardPopup;
}

void GroupLeaderBoardPopup::BeforeFirstOpen() {
    constexpr int madeAhead = 20;
    itemPool.emplace(commItem, madeAhead,
                     &ObjPool::CreatePoolContainer(scrollRect->GetNode(), Id() + "Pool"));
    // Scrolling carries the touched row away from the reward tip, so the tip is hidden, and the
    // pinned line has to be placed again.
    scrollRect->OnMoved += [this] {
        rewards->GetNode().SetActive(false);
        PinMine();
    };
    goOnButton->AddListener([this] { Close(false); });
}

void GroupLeaderBoardPopup::BeforeOpen() {
    for (Node* hidden : {&mine->GetNode(), &traveller->GetNode(), &rewards->GetNode()})
        hidden->SetActive(false);
    isOpen = true;
    // Subscribed before CheckNeedRenew, so news that come at once aren't missed. The Renew below
    // shows what is at hand in the meantime.
    renewing = Round().AfterRenewData += [this] { Renew(); };
    // Remembers whether the result was there at opening. If it was, the board stays until the
    // player closes it; if it comes later, DisplayData closes the board.
    sawTheEnd = Round().HasReward();
    Round().CheckNeedRenew();
    Renew();
}

void GroupLeaderBoardPopup::BeforeClose() {
    // DisplayData may be suspended at this moment; it tests isOpen in its loops and before
    // closing, and so comes to an end.
    isOpen = false;
    LoadingMaskLayer::Instance()->Hide();
    Round().AfterRenewData -= renewing;
    countDownControl->RemoveTimer();
    // An owed reward is collected here whichever way the board was closed. With nothing owed,
    // CollectReward returns null and no popup is queued.
    if (const CollectReward reward = Round().CollectReward())
        PopupManager::Instance().Enqueue(PageId::CollectRewardPopup, reward);
}

// News that come while the last are still being shown wait for that.
void GroupLeaderBoardPopup::Renew() {
    ShowState();
    // Set before the check: a DisplayData under way picks it up on its next pass, and one that has
    // ended is started again. Several news during one animation merge into a single pass.
    hasNews = true;
    if (display.Ended()) display = StartCoroutine(DisplayData(), true);
}

void GroupLeaderBoardPopup::ShowState() {
    const bool isOver = Round().HasReward();
    hintText->SetLocalizationText(isOver ? "txtRoundOver" : "txtRoundHint");
    goOnButton->Text()->SetLocalizationText(isOver ? "txtClaim" : "txtPlay");
    countDownControl->SetValue(Id(), Round().Context.EndTime,
                               [this] { countDownControl->SetDefaultValue(); });
}

Routine GroupLeaderBoardPopup::DisplayData() {
    while (isOpen && std::exchange(hasNews, false)) {
        // A load with no more than VirtualUserCount rows has too little to show, so the mask stays
        // up and the state is asked again twice a second. A longer list is shown even while it
        // still loads.
        while (isOpen && Round().LoadDataStatus == LoadingStatus::Loading &&
               Round().LeaderBoardList.size() <= GroupRules::VirtualUserCount) {
            LoadingMaskLayer::Instance()->Show(&*maskLayerContainer, false);
            co_await Seconds(0.5f);
        }
        if (!isOpen) co_return;
        LoadingMaskLayer::Instance()->Hide();
        Fill();
        const GroupLeaderboardContext& round = Round().Context;
        const Standing now{round.StartTimes, round.MyRank, round.Score};
        const Standing before = std::exchange(seen, now);
        // Travel is for a change within one round. Having seen round 4 at place 12, place 9 in
        // round 4 sets the line moving; place 9 in round 5 just scrolls there.
        const bool hasMoved = before.round == now.round && before.rank != now.rank;
        // PinMine stays out while the list is moved from here, or the pinned copy could appear
        // beside the traveller.
        RankAniming = true;
        co_await NextFrame();  // the list has its new length
        if (hasMoved)
            co_await Travel(before, now);
        else
            ScrollTo(ScrollFor(now.rank));
        RankAniming = false;
        PinMine();
    }
    // When the result came while the board was open, it closes by itself after two seconds, time
    // enough to see the final place. Close leads on to the reward.
    if (sawTheEnd || !isOpen || !Round().HasReward()) co_return;
    co_await Seconds(2);
    if (isOpen) Close(false);
}

void GroupLeaderBoardPopup::Fill() {
    const GroupBoard& board = Round().GetData();
    // The views are kept while the number of rows is unchanged. Otherwise they go back to the pool
    // and a new set is taken.
    if (_Items.size() != board.size()) {
        itemPool->BackToPool();
        _Items.clear();
        while (_Items.size() < board.size())
            _Items.push_back(itemPool->GetObject<GroupLeaderBoardItemUI>(*scrollRect->content));
    }
    scrollRect->StopMovement();
    for (size_t i = 0; i < board.size(); ++i) {
        FillRow(*_Items[i], board[i]);
        if (IsMe(board[i])) _MineInList = _Items[i];
    }
    // The board must hold the player's own line, because the pinned copy and the traveller are
    // filled from it.
    FillRow(*mine, _MineInList->Data);
    FillRow(*traveller, _MineInList->Data);
    rankText->SetText(std::to_string(Round().Context.MyRank));
}

void GroupLeaderBoardPopup::FillRow(GroupLeaderBoardItemUI& view, const GroupLeaderBoardEntity& row) {
    // The second handler refers to the view and reads its data at the click, so the view must live
    // as long as its listeners.
    view.Initial(
        row, [this] { rewards->GetNode().SetActive(false); }, [this, &view] { ShowRewards(view); });
}

// Beside what was touched, all that comes with it.
void GroupLeaderBoardPopup::ShowRewards(const GroupLeaderBoardItemUI& view) {
    Node& tip = rewards->GetNode();
    const Vec3 row = view.GetNode().WorldPosition();
    const Vec2 place = tip.Parent()->WorldToLocal({row.x, row.y});
    // x stays as it was; y is turned from world space into that of the tip's parent and raised by
    // one row.
    tip.SetLocalPosition({tip.LocalPosition().x, place.y + view.GetNode().Size().y});
    rewards->Initial(GroupRules::RewardOf(view.Data.Rank));
    tip.SetActive(true);
}

// ---- places

float GroupLeaderBoardPopup::RowHeight() const {
    return mine->GetNode().Size().y + scrollRect->content->Get<LinearGroup>()->spacing;
}

float GroupLeaderBoardPopup::ScrollFor(int rank) const {
    constexpr float rowsAbove = 3;
    const float most = scrollRect->content->Size().y - scrollRect->GetNode().Size().y;
    // Leaves three rows above the wanted one: with rows of 100 in a long list, place 10 scrolls to
    // 600 and place 2 stays at 0. A list shorter than its window makes most negative; the inner
    // max keeps clamp's upper bound from falling below its lower one.
    return std::clamp((static_cast<float>(rank - 1) - rowsAbove) * RowHeight(), 0.f, std::max(0.f, most));
}

float GroupLeaderBoardPopup::PlaceOf(int rank, float scrolled) const {
    const Node& list = scrollRect->GetNode();
    const float top =
        list.LocalPosition().y + list.Size().y / 2 - scrollRect->content->Get<LinearGroup>()->padding.top;
    // The middle of the row, in the space of the list's parent. For a list 800 high around 0, no
    // top padding, rows of 90 and spacing 10, place 3 at a scroll of 100 lies at 400 + 100 - 200 -
    // 45 = 255.
    return top + scrolled - static_cast<float>(rank - 1) * RowHeight() - mine->GetNode().Size().y / 2;
}

void GroupLeaderBoardPopup::ScrollTo(float scrolled) {
    scrollRect->content->SetAnchoredPosition({scrollRect->content->AnchoredPosition().x, scrolled});
}

// The player's own line stays in sight, at the edge behind which it lies.
void GroupLeaderBoardPopup::PinMine() {
    if (RankAniming || !_MineInList) return;
    const Node& list = scrollRect->GetNode();
    const float reach = (list.Size().y - mine->GetNode().Size().y) / 2, middle = list.LocalPosition().y;
    const float place = PlaceOf(_MineInList->Data.Rank, scrollRect->content->AnchoredPosition().y);
    constexpr float shadow = 18;  // under which other lines would look out
    // With a list 800 high around 0 and rows of 90, reach is 355. A row at 455 is pinned at 355.
    // One at -360 is still inside the lower bound of -373, so clamping leaves it unchanged and the
    // copy is hidden.
    const float pinned = std::clamp(place, middle - reach - shadow, middle + reach);
    mine->GetNode().SetActive(pinned != place);
    mine->GetNode().SetLocalPosition({list.LocalPosition().x, pinned});
}

// ---- the journey

Routine GroupLeaderBoardPopup::Travel(Standing from, Standing to) {
    Node& own = _MineInList->GetNode();
    Node& moving = traveller->GetNode();
    // The height is negative: a row of 90 with spacing 10 gives 90 - 100 = -10, so the row and its
    // spacing add up to zero in the list.
    const Vec2 size = own.Size(), nothing{size.x, size.y - RowHeight()};  // takes its gap away, too
    const float x = scrollRect->GetNode().LocalPosition().x;
    const float begin = ScrollFor(from.rank), end = ScrollFor(to.rank);
    SetAnimContainerInterable(false);

    // The old place is held open, the new one is still closed.
    Node& gap = Scene::Current().Create("gap", *scrollRect->content);
    gap.SetSize(size);
    // The list already has its new order, so the folded own row counts in the index. Climbing from
    // 9 to 4 it lies above the old place, and the gap takes index 9; falling from 4 to 9 it lies
    // below, and the gap takes index 3.
    gap.SetSiblingIndex(from.rank > to.rank ? from.rank : from.rank - 1);
    own.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    own.SetSize(nothing);
    ScrollTo(begin);
    traveller->ShowRank(from.rank);
    traveller->ShowScore(from.score);
    moving.SetLocalPosition({x, PlaceOf(from.rank, begin)});
    moving.SetActive(true);
    co_await Seconds(0.4f);
    co_await Tweens::Scale(moving, 1.05f, 0.15f);

    const float places = static_cast<float>(std::abs(from.rank - to.rank));
    // A tenth of a second for each place and one more, within bounds: 1 place takes 0.2 s, 5
    // places 0.6 s, 20 places 1 s.
    const float seconds = std::clamp((places + 1) * 0.1f, 0.2f, 1.f);
    CommHelper::LoopPlayAudio(ResPath::AddScoreAudio, 0.1f, static_cast<int>(seconds * 10));
    // One progress value from 0 to 1 drives scroll, position, place and score, so they arrive
    // together. The casts cut off fractions: halfway from 9 to 4, 6.5 shows as 6.
    const auto go = [=, this, &moving](float way) {
        const auto between = [way](float a, float b) { return a + (b - a) * way; };
        const float scrolled = between(begin, end);
        ScrollTo(scrolled);
        moving.SetLocalPosition({x, between(PlaceOf(from.rank, begin), PlaceOf(to.rank, end))});
        traveller->ShowRank(
            static_cast<int>(between(static_cast<float>(from.rank), static_cast<float>(to.rank))));
        traveller->ShowScore(from.score + static_cast<int>(static_cast<float>(to.score - from.score) * way));
    };
    Tweens::Size(gap, nothing, 0.2f).SetEase(Ease::Linear);
    // The new place opens in the last 0.2 s, so a journey of 0.6 s delays it by 0.4 s, while the
    // gap at the old place closes right at the start.
    Tweens::Size(own, size, 0.2f).SetEase(Ease::Linear).SetDelay(std::max(seconds - 0.2f, 0.f));
    // Both callbacks share this value and own it together, so it lives as long as either of them
    // does.
    const auto way = std::make_shared<float>(0.f);
    const std::function<float()> get = [way] { return *way; };
    const std::function<void(float)> set = [way, go](float value) { go(*way = value); };
    const Tween travel = Tweens::Float(moving, get, set, 1, seconds).SetEase(Ease::Linear);
    co_await travel;
    const Tween landing = Tweens::Scale(moving, 1, 0.2f).SetEase(Ease::OutBack);
    co_await landing;

    // The real row takes over from the traveller in one go, so the player's line is neither
    // doubled nor missing. Its full size is set outright and doesn't depend on where the size
    // tween stopped.
    gap.Destroy();
    own.SetSize(size);
    own.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    moving.SetActive(false);
    SetAnimContainerInterable(true);
}

}  // namespace Game
