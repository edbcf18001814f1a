/*
 * Declares the level map: a button that queues the popup, the popup with its list of chapters, and
 * the chapter that holds the stops. Popup and chapter each create their children from a prefab
 * once and only renew them later.
 */
#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/ui/pages/popup.h"
#include "game/shell/home/level_map_widget.h"

namespace Game {

class MapButon final : public YQButton {
protected:
    void Init() override;
    TEMPLATE_FIELDS(MapButon, YQButton)
};

// A chapter on the map: its levels, row by row.
class LevelMapChapter final : public UIBaseBehaviour {
public:
    void Initial(int number, const std::function<void()>& play);
    void Renew(int currentLevel);
    bool Holds(int level) const;

private:
    int chapter = 0;
    // Filled by Initial, which appends and doesn't clear, so it is meant to run once per chapter.
    std::vector<Handle<LevelWidgetItemUI>> stops;
    Handle<YQText> rangeText;
    Handle<Node> stopContainer;
    Prefab levelItemPrefab;
    TEMPLATE_FIELDS(LevelMapChapter, UIBaseBehaviour, rangeText, stopContainer, levelItemPrefab)
};

// All levels there are, and how far the player has come.
class LevelMapPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void Locate(const Node& chapter);

    // Made before the first opening and kept for later ones.
    std::vector<Handle<LevelMapChapter>> chapters;
    Handle<ScrollView> packListScrollRect;
    Prefab levelListItemBgPrefab;
    TEMPLATE_FIELDS(LevelMapPopup, Popup, packListScrollRect, levelListItemBgPrefab)
};

}  // namespace Game
