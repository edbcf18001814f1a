/*
 * Shows the levels of all chapters in one scrolling list. The chapters and their stops are created
 * once, before the first opening. Each opening then marks the player's level anew and scrolls to
 * the chapter that holds it. The stops themselves come from StopsOf, which the strip on the home
 * page uses too.
 */
#include "game/shell/home/level_map_popup.h"

#include <algorithm>
#include <set>

#include "engine/scene/templates.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/tables/game_data.h"
#include "game/modes/offer_level.h"

namespace Game {

COMPONENT(MapButon)
COMPONENT(LevelMapChapter)
COMPONENT(LevelMapPopup)

void MapButon::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Enqueue(PageId::LevelMapPopup); });
}

// ---- a chapter

void LevelMapChapter::Initial(int number, const std::function<void()>& play) {
    chapter = number;
    for (const MapItemEntity& stop : StopsOf(chapter)) {
        auto& item = Templates::Create<LevelWidgetItemUI>(levelItemPrefab, *stopContainer);
        item.Initial(stop);
        item.AddListener(play);
        stops.push_back(item);
    }
}

void LevelMapChapter::Renew(int currentLevel) {
    rangeText->SetText(LevelRange(chapter));
    for (const auto& stop : stops) {
        const bool isCurrent = stop->Data.LevelNumber == currentLevel;
        // Stops that are not levels have the number -1, so they don't match a configured level and
        // can't be tapped.
        stop->SetSelect(isCurrent);
        stop->SetInteractable(isCurrent);
        stop->ShowProgress(currentLevel);
    }
}

bool LevelMapChapter::Holds(int level) const {
    return std::ranges::any_of(stops, [level](const auto& stop) { return stop->Data.LevelNumber == level; });
}

// ---- the map

std::string LevelMapPopup::Id() const {
    return PageId::LevelMapPopup;
}

void LevelMapPopup::BeforeFirstOpen() {
    Log::Info(Id(), "首次进入地图,正在初始化数据...");
    // A set, so each chapter comes once and in rising order: levels of chapters 2, 1 and 2 give 1,
    // 2.
    std::set<int> numbers;
    for (const auto& [number, level] : GameData::Instance().LevelConfig) numbers.insert(level.ChapterNumber);
    const auto play = [this] {
        OfferLevel({.Source = Id()});
        Close(false);
    };
    for (const int number : numbers) {
        auto& chapter =
            Templates::Create<LevelMapChapter>(levelListItemBgPrefab, *packListScrollRect->content);
        chapter.Initial(number, play);
        chapters.push_back(chapter);
    }
}

void LevelMapPopup::BeforeOpen() {
    const int current = CurrentLevelNumber();
    Log::Info(Id(), "定位到指定关卡:{0}", current);
    for (const auto& chapter : chapters) {
        chapter->Renew(current);
        if (chapter->Holds(current)) Locate(chapter->GetNode());
    }
}

// Brings the chapter to the middle of the window, as far as the list reaches.
void LevelMapPopup::Locate(const Node& chapter) {
    Node& window = packListScrollRect->GetNode();
    packListScrollRect->StopMovement();
    // The sizes and positions below are only right once the layout is up to date.
    Layout::Settle(window);
    const Rect list = packListScrollRect->content->LocalRect();
    const float hidden = list.height - window.Size().y;
    // The whole list fits into the window. This also keeps the division below from a zero.
    if (hidden <= 0) return;
    const float middle = packListScrollRect->content->WorldToLocal(chapter.LocalToWorld({})).y;
    // With a list of 2000, a window of 800 and a chapter 1000 from the list's start, below is 600
    // of 1200 hidden, hence 0.5. Near the ends the value leaves 0 to 1 and is clamped.
    const float below = middle - list.y - window.Size().y / 2;
    packListScrollRect->SetPosition(Axis::Y, std::clamp(below / hidden, 0.f, 1.f));
}

}  // namespace Game
