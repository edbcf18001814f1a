#pragma once

#include <functional>
#include <optional>

#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/yq_button.h"
#include "game/data/records/level_records.h"
#include "game/modes/home_feature.h"
#include "game/rewards/strip_reward.h"

namespace Game {

// A stop on the level strip: a level, or something that waits after one.
struct MapItemEntity {
    bool IsLevel = true;
    int LevelNumber = -1;
    Game::AdditionalType AdditionalType{};
    int ReleationId = 0;
    int ComesAfter = 0;  // the level that brings it
};

// The levels of a chapter, each followed by what it brings, and their range as a heading.
std::vector<MapItemEntity> StopsOf(int chapter);
std::string LevelRange(int chapter);
// The player's level, or the last one there is.
int CurrentLevelNumber();

class LevelWidgetItemUI final : public YQButton {
public:
    Handle<Image> RewardIcon, IndicateIcon;
    MapItemEntity Data;
    bool IsSelected = false;

    void Initial(const MapItemEntity& entity);
    void SetSelect(bool select);
    // Whether the player has passed it, stands there, or has yet to come.
    void ShowProgress(int currentLevel);

private:
    Handle<Image> plate;
    TEMPLATE_FIELDS(LevelWidgetItemUI, YQButton, RewardIcon, IndicateIcon, plate)
};

// The levels of the player's chapter in a row, with a marker where he stands.
class LevelMapWidget final : public UIBaseBehaviour, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::LevelStrip; }
    void Renew() override { ShowRange(); }
    bool Offer() override { return StripReward::Offer(); }

    Handle<LevelWidgetItemUI> CurrentLevelItem;
    std::function<void()> PlayLevel;  // for a tap on the player's level

    void Initial();
    void LocateCurrent(bool anim);
    // Moves the marker one stop on, into the next chapter after the last.
    Routine UpdateProgress();
    // None only when no level is configured at all.
    const MapItemEntity* CurrentLevel() const;

private:
    void ShowRange();
    void RenewMap();
    void Build(int chapter);
    void AddStop(const MapItemEntity& entity);
    void UpdateActiveLevel();
    void ShowProgress();
    void InitialAnim();
    void LocateAnimation(bool anim, std::function<void()> action);
    void RenewArrows();
    void ReturnToCurrent(YQButton& arrow);
    Routine JumpToNext();
    Routine ChangeChapter();

    Handle<ScrollView> levelScrollRect;
    Handle<Node> scrollContent;
    Prefab levelItemPrefab;
    Handle<YQText> rangeText;
    Handle<YQButton> leftIndication, rightIndication;
    bool _AutoAniming = false;
    std::optional<ObjPool> _levelItemPool;
    std::vector<Handle<LevelWidgetItemUI>> _LevelItems;
    int _SelecteIndex = -1;
    int _CurrentChapter = -1;
    TEMPLATE_FIELDS(LevelMapWidget, UIBaseBehaviour, levelScrollRect, scrollContent, levelItemPrefab,
                    rangeText, leftIndication, rightIndication)
};

}  // namespace Game
