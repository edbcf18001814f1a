/*
 * Shows the leaderboards under three tabs and draws only the lines within the visible part of the
 * list. Choosing a tab starts LoadAndShow, which waits for LeaderBoardManager, takes a copy of the
 * board and passes it to DisplayData. From then on ShowVisibleRows runs with every movement of the
 * list, taking lines from itemPool and giving them back. It relies on board and shown matching, so
 * DisplayData empties shown whenever a new board has come.
 */
#include "online/leaderboards/leaderboard_popup.h"

#include "framework/core/platform/game_context.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/widgets/loading_mask_layer.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_outside.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "online/cloud/social/cache_helper.h"
#include "online/leaderboards/board_text.h"

namespace Game {

COMPONENT(LeaderBoardItemUI)
COMPONENT(LeaderBoardPopup)

namespace {

// Head images are requested under this name and released together by it when the page closes.
constexpr auto Module = "LeaderBoard";
constexpr size_t LongestName = 45;
constexpr float Gap = 10;

// A Sunday has the whole week before it.
std::string DaysLeft() {
    // The result runs from 7 on Sunday to 1 on Saturday, which takes the text for a single day.
    const int days = 7 - GameContext::Today().DayOfWeek();
    return LocalizedText(days < 2 ? "txtBoardDay" : "txtBoardDays", days);
}

}  // namespace

// ---- a line

void LeaderBoardItemUI::Initial(const LeaderBoardEntity& entity, const std::string& rankText) {
    // Lines are used again for other players, so badge and number are both switched on or off each
    // time. Where there is no badge, the number shows rankText if given, otherwise the rank, and
    // nothing for a player without points.
    const Sprite* badge = entity.Rank >= 1 ? CommSprite::RankBadge(entity.Rank) : nullptr;
    rankImage->GetNode().SetActive(badge);
    if (badge) rankImage->SetSprite(badge);
    rankNumText->SetActive(!badge);
    const bool hasPlace = entity.Score >= 1 && entity.Rank > 0;
    rankNumText->SetText(!rankText.empty() ? rankText : hasPlace ? std::to_string(entity.Rank) : "");

    const Sprite* head = CacheHelper::Instance().GetHeadImage(entity.UserId, entity.HeadImage, Module);
    rawImage->SetSprite(head ? head : CommSprite::UnknownHead(entity.UserId));
    nameText->SetText(ShownName(entity.Name, LongestName));
    scoreText->SetText(LocalizedNumber(entity.Score));
    const bool isMe = entity.UserId == UserInfoEx::GetKey(UserInfo::Instance());
    Bkg()->SetSprite(isMe ? CommSprite::GroupLeaderboardMyBkg() : CommSprite::GroupLeaderboardDefaultBkg());
}

// ---- the boards

std::string LeaderBoardPopup::Id() const {
    return PageId::LeaderboardPopup;
}

void LeaderBoardPopup::BeforeFirstOpen() {
    constexpr int madeAhead = 10;
    itemPool.emplace(commItem, madeAhead,
                     &ObjPool::CreatePoolContainer(scrollRect->GetNode(), Id() + "Pool"));
    scrollRect->OnMoved += [this] { ShowVisibleRows(); };
    wordButton->AddListener([this] { Choose(LeaderboardType::Global); });
    weekButton->AddListener([this] { Choose(LeaderboardType::Weekly); });
    friendsButton->AddListener([this] { Choose(LeaderboardType::Friends); });
    // After the profile was edited, loading again needs no new fetch if the board is there:
    // GetData puts the new name and picture into its copy.
    mineItem->AddListener([this] {
        PopupManager::Instance().Open(PageId::EditProfilePopup, [this](bool cancelled, const PageData&) {
            if (!cancelled) Load();
        });
    });
    // A successful login resets the friends board in the manager, so loading again fetches the
    // friends of the new account.
    facebookButton->AddListener(
        [this] { CommHelper::LoginFaceBook(false, [this](const std::string&) { Load(); }); });
}

void LeaderBoardPopup::BeforeOpen() {
    scoreText->SetText(LocalizedNumber(UserInfo::Instance().Context.ScoreInThisWeek));
    dayText->SetText(DaysLeft());
    Choose(_CurrentLeaderboardType);
}

void LeaderBoardPopup::BeforeClose() {
    // Stopped first, or the routine could go on and show a board on the closed page. As it may be
    // stopped halfway, the mask is hidden here as well.
    loading.Stop();
    LoadingMaskLayer::Instance()->Hide();
    // With an empty board no place is visible, so ShowVisibleRows gives every line back before the
    // head images are destroyed.
    board = {};
    ShowVisibleRows();
    CacheHelper::Instance().DestroyHeadImage(Module);
}

void LeaderBoardPopup::Choose(LeaderboardType type) {
    _CurrentLeaderboardType = type;
    const std::pair<LeaderboardType, YQButton*> tabs[] = {{LeaderboardType::Global, &*wordButton},
                                                          {LeaderboardType::Weekly, &*weekButton},
                                                          {LeaderboardType::Friends, &*friendsButton}};
    for (const auto& [of, tab] : tabs) tab->GetNode().Find("onContainer")->SetActive(of == type);
    Load();
}

void LeaderBoardPopup::Load() {
    // Keeps a slower load of the tab chosen before from showing its board under the new one. A
    // fetch that has begun still goes on in the manager.
    loading.Stop();
    loading = StartCoroutine(LoadAndShow(_CurrentLeaderboardType), true);
}

void LeaderBoardPopup::ShowParts(bool hasBoard, bool hasFriends) {
    topContianer->SetActive(hasBoard);
    mineItem->GetNode().SetActive(hasBoard);
    scrollRect->GetNode().SetActive(hasBoard);
    friendsLeaderboardBlankContainer->SetActive(!hasFriends);
}

Routine LeaderBoardPopup::LoadAndShow(LeaderboardType type) {
    LeaderBoardManager& boards = LeaderBoardManager::Instance();
    const bool knowsFriends = type != LeaderboardType::Friends || UserInfo::Instance().LoginSuccess;
    ShowParts(false, knowsFriends);
    // An earlier run may have been stopped while its mask was up.
    LoadingMaskLayer::Instance()->Hide();
    if (!knowsFriends) co_return;
    LoadingMaskLayer::Instance()->Show(&*maskLayerContainer, false);
    co_await Seconds(0.3f);
    while (boards.IsReading()) co_await NextFrame();
    // Comes after the wait for the file, because a board that is already loading would not take
    // its cached copy. If a fetch is running, LoadData changes nothing and the loop below just
    // waits for it.
    if (!boards.HasData(type)) boards.LoadData(type);
    while (!boards.HasData(type) && !boards.HasFailed(type)) co_await Seconds(0.5f);
    LoadingMaskLayer::Instance()->Hide();
    if (!boards.HasData(type)) co_return;  // the next opening tries again
    board = boards.GetData(type);
    co_await NextFrame();
    DisplayData();
}

void LeaderBoardPopup::DisplayData() {
    ShowParts(true, true);
    mineItem->Initial(board.Mine, board.RankText);
    // The player's own line gives the height for all lines, so both kinds must be equally high.
    const float height = mineItem->GetNode().Size().y + Gap;
    Node& content = *scrollRect->content;
    content.SetSize({content.Size().x, height * static_cast<float>(board.Rows.size())});
    scrollRect->StopMovement();
    content.SetAnchoredPosition({content.AnchoredPosition().x, 0});
    // ShowVisibleRows skips places it finds in shown, so lines of the former board would otherwise
    // stay with their old players.
    for (auto& [place, row] : shown) ObjPool::BackToPool(row->GetNode());
    shown.clear();
    ShowVisibleRows();
}

void LeaderBoardPopup::ShowVisibleRows() {
    Node& content = *scrollRect->content;
    const float height = mineItem->GetNode().Size().y + Gap, scrolled = content.AnchoredPosition().y;
    const int count = static_cast<int>(board.Rows.size());
    const int first = std::clamp(static_cast<int>(scrolled / height), 0, count);
    // With lines of 110, a view of 600 and 250 scrolled, first is 2 and end is 8, so places 2 to 7
    // exist, including those cut off at the edges. The clamps cover a list pulled beyond its ends
    // and an empty board.
    const int end =
        std::clamp(static_cast<int>((scrolled + scrollRect->GetNode().Size().y) / height) + 1, first, count);
    // Lines that have left the view go back first, so the loop below can use them again.
    std::erase_if(shown, [&](auto& entry) {
        const bool isGone = entry.first < first || entry.first >= end;
        if (isGone) ObjPool::BackToPool(entry.second->GetNode());
        return isGone;
    });
    for (int place = first; place < end; ++place) {
        if (shown.contains(place)) continue;
        auto& row = itemPool->GetObject<LeaderBoardItemUI>(content);
        row.GetNode().SetAnchors({0.5f, 1}, {0.5f, 1});
        // Measured from the top of the content to the middle of the line: with lines of 110, place
        // 2 lies at -275.
        row.GetNode().SetAnchoredPosition({0, -height * (static_cast<float>(place) + 0.5f)});
        row.Initial(board.Rows[place]);
        shown[place] = row;
    }
}

}  // namespace Game
