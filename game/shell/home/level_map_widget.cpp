/*
 * Shows the player's chapter as a strip of stops with a marker, and supplies the stops, range and
 * level number that the full map uses as well. Initial builds the strip from a pool, and
 * UpdateProgress moves the marker after a level. _SelecteIndex and CurrentLevelItem hold the stop
 * that is shown, which may lag behind CurrentLevelNumber until the marker has moved. While
 * _AutoAniming is set, the arrows stay hidden and RenewArrows leaves the marker alone.
 */
#include "game/shell/home/level_map_widget.h"

#include "engine/graphics/pictures.h"
#include "framework/core/reports/log.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"

namespace Game {

COMPONENT(LevelWidgetItemUI)
COMPONENT(LevelMapWidget)

namespace {

constexpr float ScrollTime = 0.5f, FadeTime = 0.3f, JumpTime = 0.8f, JumpHeight = 60;
constexpr float ArrowMargin = 25;  // how far inside the view the current stop must lie
constexpr Vec2 ChapterStep{0, -50};
constexpr Color Collected{1, 1, 1, 0.35f};

}  // namespace

// Gives -1 when no level is configured.
int CurrentLevelNumber() {
    const LevelEntity* level = GameData::Instance().GetLatestLevelConfig();
    return level ? level->LevelNumber : -1;
}

// Levels 4 and 5, with one extra on 4, give three stops: 4, the extra, 5. The extra keeps
// LevelNumber -1 and remembers level 4 in ComesAfter.
std::vector<MapItemEntity> StopsOf(int chapter) {
    const GameData& data = GameData::Instance();
    std::vector<MapItemEntity> stops;
    for (const LevelEntity* level : data.GetLevelsByChapter(chapter)) {
        stops.push_back({.LevelNumber = level->LevelNumber});
        const auto extras = data.LevelAdditional.find(level->LevelNumber);
        if (extras == data.LevelAdditional.end()) continue;
        for (const AdditionalEntity& extra : extras->second)
            stops.push_back({.IsLevel = false,
                             .AdditionalType = extra.Type,
                             .ReleationId = extra.RelationId,
                             .ComesAfter = level->LevelNumber});
    }
    return stops;
}

std::string LevelRange(int chapter) {
    const auto& levels = GameData::Instance().GetLevelsByChapter(chapter);
    // front() and back() need at least one level. The range is right only if the levels come in
    // order.
    if (levels.empty()) return "";
    return LocalizedText("txtLevels", levels.front()->LevelNumber, levels.back()->LevelNumber);
}

// ---- a stop

void LevelWidgetItemUI::Initial(const MapItemEntity& entity) {
    Data = entity;
    GetNode().name = Fmt("LevelItem-{0}", entity.LevelNumber);
    Text()->SetText(entity.IsLevel ? std::to_string(entity.LevelNumber) : "");
    RewardIcon->GetNode().SetActive(!entity.IsLevel);
    if (!entity.IsLevel) RewardIcon->SetSprite(CommSprite::GetLevelAdditionalSprite(entity.AdditionalType));
    // An item from the pool may still show the marker of its former use.
    SetSelect(false);
}

void LevelWidgetItemUI::SetSelect(bool select) {
    IsSelected = select;
    IndicateIcon->GetNode().SetActive(select);
}

// With current level 5, level 4 looks won and level 6 ahead. An extra, numbered -1, gets the won
// plate too, but its plate is hidden.
void LevelWidgetItemUI::ShowProgress(int currentLevel) {
    const char* look = Data.LevelNumber == currentLevel  ? "Current"
                       : Data.LevelNumber < currentLevel ? "Won"
                                                         : "Ahead";
    plate->SetSprite(Pictures::Get(std::string("Images/UI/Level") + look));
    plate->GetNode().SetActive(Data.IsLevel);
    // An extra after level 4 turns pale once the player is on 5, not while he is on 4. Extras
    // after the very last level have no later number to wait for, hence the second condition.
    const bool isCollected = Data.ComesAfter < currentLevel || TriPeaksNormalHandler::Instance().HasWonAll();
    RewardIcon->SetColor(isCollected ? Collected : Color());
}

// ---- the strip

void LevelMapWidget::Initial() {
    // Done on the first call only. Repeating it would add the listeners again, and an arrow would
    // then scroll twice for one tap.
    if (!_levelItemPool) {
        levelScrollRect->OnMoved += [this] { RenewArrows(); };
        leftIndication->AddListener([this] { ReturnToCurrent(*leftIndication); });
        rightIndication->AddListener([this] { ReturnToCurrent(*rightIndication); });
        Node& idle = ObjPool::CreatePoolContainer(levelScrollRect->GetNode(), "LevelItemPool");
        _levelItemPool.emplace(levelItemPrefab, 5, &idle);
    }
    // Invisible while it is built and placed, then InitialAnim fades it in.
    scrollContent->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    RenewMap();
    InitialAnim();
}

void LevelMapWidget::RenewMap() {
    const LevelEntity* latest = GameData::Instance().GetLatestLevelConfig();
    // The items are rebuilt only for another chapter. Within the same one, renewing the marks is
    // enough.
    if (latest && latest->ChapterNumber != _CurrentChapter) Build(latest->ChapterNumber);
    UpdateActiveLevel();
}

void LevelMapWidget::Build(int chapter) {
    Log::Debug(TypeName, "初始化关卡地图");
    _levelItemPool->BackToPool();
    _LevelItems.clear();
    for (const MapItemEntity& stop : StopsOf(chapter)) AddStop(stop);
    // The old index belongs to the former list. UpdateActiveLevel, which RenewMap calls next,
    // finds the new one.
    _SelecteIndex = -1;
    _CurrentChapter = chapter;
    ShowRange();
    const auto levels = GameData::Instance().GetLevelsByChapter(chapter).size();
    Log::Info(TypeName, "当前关卡:{0},当前章节:{1},关卡数:{2},其它内容项数:{3}", UserInfo::Instance().Level(),
              chapter, levels, _LevelItems.size() - levels);
}

// The chapters that players know are the story's, which goes on at its own pace.
void LevelMapWidget::ShowRange() {
    if (_CurrentChapter >= 0) rangeText->SetText(LevelRange(_CurrentChapter));
}

void LevelMapWidget::AddStop(const MapItemEntity& entity) {
    auto& item = _levelItemPool->GetObject<LevelWidgetItemUI>(*scrollContent);
    item.Initial(entity);
    // A reused item still has its earlier listener, and one tap would start the level twice.
    item.RemoveAllListeners();
    // PlayLevel is read at the tap and not here, so it may be set after the strip is built.
    item.AddListener([this] { PlayLevel(); });
    _LevelItems.push_back(item);
}

// Without a match, the index and item stay as they were.
void LevelMapWidget::UpdateActiveLevel() {
    const int current = CurrentLevelNumber();
    for (size_t i = 0; i < _LevelItems.size(); ++i) {
        const auto& item = _LevelItems[i];
        const bool isCurrent = item->Data.LevelNumber == current;
        item->SetSelect(isCurrent);
        if (!isCurrent) continue;
        CurrentLevelItem = item;
        _SelecteIndex = static_cast<int>(i);
    }
    ShowProgress();
}

void LevelMapWidget::ShowProgress() {
    const int current = CurrentLevelNumber();
    for (const auto& item : _LevelItems) {
        item->ShowProgress(current);
        item->SetInteractable(item->Data.LevelNumber == current);
    }
}

// The pointer leads into the item's own data, so it shouldn't be kept across a rebuild, which
// gives the items other stops.
const MapItemEntity* LevelMapWidget::CurrentLevel() const {
    return _SelecteIndex < 0 ? nullptr : &_LevelItems[_SelecteIndex]->Data;
}

// ---- scrolling

void LevelMapWidget::InitialAnim() {
    LocateCurrent(false);
    Tweens::Fade(*scrollContent, 1, FadeTime);
}

void LevelMapWidget::LocateCurrent(bool anim) {
    if (CurrentLevelItem) LocateAnimation(anim, nullptr);
}

// The action runs only at the end of an animated move; with anim false it is ignored.
void LevelMapWidget::LocateAnimation(bool anim, std::function<void()> action) {
    levelScrollRect->StopMovement();
    Layout::Settle(levelScrollRect->GetNode());
    const float way = CurrentLevelItem->RectT().AnchoredPosition().x - 90;
    // A stop at 590 on a strip 2000 wide gives 500 / 2000 = 0.25. One at 60 would give a negative
    // value and is clamped to 0.
    const float target = std::clamp(way / scrollContent->Size().x, 0.f, 1.f);
    if (!anim) {
        levelScrollRect->SetPosition(Axis::X, target);
        return RenewArrows();
    }
    auto& touches = levelScrollRect->GetNode().GetOrAdd<Engine::CanvasGroup>();
    // A finger on the strip would work against the tween, so touches are shut out until it
    // completes.
    touches.blocksRaycasts = false;
    _AutoAniming = true;
    levelScrollRect->MoveTo(Axis::X, target, ScrollTime).OnComplete([this, &touches, action] {
        // Has to be cleared before RenewArrows, which would otherwise keep both arrows hidden.
        _AutoAniming = false;
        touches.blocksRaycasts = true;
        RenewArrows();
        if (action) action();
    });
}

void LevelMapWidget::RenewArrows() {
    if (!CurrentLevelItem) return;
    const Node& view = levelScrollRect->GetNode();
    const Node& item = CurrentLevelItem->RectT();
    const Rect seen = view.LocalRect(), stop = item.LocalRect();
    // The stop's edges are brought into the view's space to compare them. In a view from -300 to
    // 300 the limits are -275 and 275, so a left edge at -280 calls for the left arrow.
    const float left = view.WorldToLocal(item.LocalToWorld({stop.x, 0})).x;
    const float right = view.WorldToLocal(item.LocalToWorld({stop.x + stop.width, 0})).x;
    const bool beyondLeft = left < seen.x + ArrowMargin;
    // The left side wins, so the two arrows don't show together.
    const bool beyondRight = !beyondLeft && right > seen.x + seen.width - ArrowMargin;
    leftIndication->RectT().SetActive(beyondLeft && !_AutoAniming);
    rightIndication->RectT().SetActive(beyondRight && !_AutoAniming);
    // An arrow takes the marker's place when the stop is out of view. During a move the marker is
    // left to JumpToNext.
    if (!_AutoAniming) CurrentLevelItem->IndicateIcon->GetNode().SetActive(!beyondLeft && !beyondRight);
}

void LevelMapWidget::ReturnToCurrent(YQButton& arrow) {
    arrow.SetInteractable(false);
    LocateAnimation(true, [&arrow] { arrow.SetInteractable(true); });
}

// ---- after a level

Routine LevelMapWidget::UpdateProgress() {
    // Nothing is selected yet, so the strip gets a chance to find the current level first.
    if (_SelecteIndex < 0) RenewMap();
    const MapItemEntity* current = CurrentLevel();
    // An extra has the number -1 and so doesn't end the walk: from level 4 one call leads to its
    // extra, and the next to level 5.
    if (!current || current->LevelNumber == CurrentLevelNumber()) co_return;
    if (_SelecteIndex + 1 == static_cast<int>(_LevelItems.size()))
        co_await ChangeChapter();
    else
        co_await JumpToNext();
    // ChangeChapter leaves the flag set, so it is cleared here for both ways.
    _AutoAniming = false;
    RenewArrows();
}

Routine LevelMapWidget::JumpToNext() {
    co_await Seconds(0.3f);
    // The increment relies on UpdateProgress having checked that another stop follows.
    const Handle<LevelWidgetItemUI> from = CurrentLevelItem, next = _LevelItems[++_SelecteIndex];
    CurrentLevelItem = next;
    CommHelper::PlayAudio(ResPath::LevelJump);
    Node& marker = next->IndicateIcon->GetNode();
    // Every stop has its own marker. The next one's is put where the old one stood and jumps home,
    // so its resting place must be read before it is moved.
    const Vec3 goal = marker.LocalPosition();
    marker.SetWorldPosition(from->IndicateIcon->GetNode().WorldPosition());
    marker.SetActive(true);
    from->IndicateIcon->GetNode().SetActive(false);
    ShowProgress();
    // Scrolls while the marker jumps: 0.5 seconds against 0.8, so the strip is at rest first.
    LocateCurrent(true);
    co_await Tweens::JumpLocal(marker, goal, JumpHeight, 1, JumpTime);
}

Routine LevelMapWidget::ChangeChapter() {
    _AutoAniming = true;
    RenewArrows();
    Tweens::Fade(*scrollContent, 0, FadeTime);
    co_await Tweens::MoveBy(*scrollContent, ChapterStep, FadeTime);
    RenewMap();
    co_await NextFrame();
    // Placed at once, as the strip is still transparent. The arrows stay hidden because the flag
    // is still set.
    LocateCurrent(false);
    Tweens::Fade(*scrollContent, 1, FadeTime);
    // Takes back the step of -50 made while fading out. Without it the strip would sink by 50 with
    // each chapter.
    co_await Tweens::MoveBy(*scrollContent, ChapterStep * -1, FadeTime);
}

}  // namespace Game
