#pragma once

#include "engine/widgets/image.h"
#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "online/leaderboards/leaderboard_manager.h"

namespace Game {

// A line of a board of all players.
class LeaderBoardItemUI final : public YQButton {
public:
    // `rankText` speaks where the line has no place of its own.
    void Initial(const LeaderBoardEntity& entity, const std::string& rankText = "");

private:
    Handle<YQText> rankNumText, nameText, scoreText;
    Handle<Image> rankImage, rawImage;
    TEMPLATE_FIELDS(LeaderBoardItemUI, YQButton, rankNumText, nameText, scoreText, rankImage, rawImage)
};

// All players, those of this week, or friends. However long a board is, only lines that can be seen exist.
class LeaderBoardPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override;

private:
    void Choose(LeaderboardType type);
    void Load();
    Routine LoadAndShow(LeaderboardType type);
    void ShowParts(bool hasBoard, bool hasFriends);
    void DisplayData();
    void ShowVisibleRows();

    Handle<Node> topContianer, maskLayerContainer, friendsLeaderboardBlankContainer;
    Handle<YQText> scoreText, dayText;
    Prefab commItem;
    Handle<LeaderBoardItemUI> mineItem;
    Handle<ScrollView> scrollRect;
    Handle<YQButton> wordButton, weekButton, friendsButton, facebookButton;

    LeaderboardType _CurrentLeaderboardType = LeaderboardType::Weekly;
    LeaderBoardManager::View board;
    std::optional<ObjPool> itemPool;
    std::map<int, Handle<LeaderBoardItemUI>> shown;  // by place
    RoutineHandle loading;
    TEMPLATE_FIELDS(LeaderBoardPopup, Popup, topContianer, maskLayerContainer,
                    friendsLeaderboardBlankContainer, scoreText, dayText, commItem, mineItem, scrollRect,
                    wordButton, weekButton, friendsButton, facebookButton)
};

}  // namespace Game
