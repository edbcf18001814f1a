/*
 * Runs the popup from which a level or daily puzzle is started: it shows goal, preview, price and
 * boosters, and takes payment when the game begins. BeforeOpen reads the request and then fills
 * the parts in order, as later ones use what earlier ones have set. The boost button's multiplier
 * feeds both the price and the number of uses each booster costs, so a change of it runs through
 * UpdateButtons. Play fixes costs and boosters, opens the game page and charges only if that page
 * has come up. Short coins or boosters send the player to another popup.
 */
#include "game/shell/start_game/start_game_popup.h"

#include "framework/core/flow/task_manager.h"
#include "framework/core/reports/log.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "game/shell/help/help_popups.h"
#include "game/shell/short_of_coins.h"
#include "game/tripeaks/levels/tri_peaks_daily_puzzle_handler.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

COMPONENT(StartGamePopup)

namespace {

constexpr float GuideDelay = 0.5f;
// Levels 2 and 3 get the advice; level 1 doesn't.
constexpr int LevelsWithAdvice = 3;
// The offer of a cheaper game for an ad starts at this level.
constexpr int FirstDiscount = 10;

// Null when the level has no row, which callers must check.
const LevelEntity* Config(int levelNumber) {
    const auto& levels = GameData::Instance().LevelConfig;
    const auto level = levels.find(levelNumber);
    return level == levels.end() ? nullptr : &level->second;
}

int Entry(int levelNumber) {
    const LevelEntity* config = Config(levelNumber);
    return config ? config->Cost : 0;
}

// Goes from the level to its row and from there to the layout it names. Either one missing gives
// null, which the preview accepts.
const LevelData* Layout(int levelNumber) {
    const auto& layouts = TriPeaksNormalHandler::Instance().LevelDictionary;
    const LevelEntity* config = Config(levelNumber);
    const auto layout = config ? layouts.find(config->LayoutId) : layouts.end();
    return layout == layouts.end() ? nullptr : &layout->second;
}

}  // namespace

std::string StartGamePopup::Id() const {
    return PageId::StartGamePopup;
}

// ---- opening

void StartGamePopup::BeforeFirstOpen() {
    playButton->AddListener([this] { Play(); });
    helpButton->AddListener([this] {
        std::vector<std::string> types;
        // Help covers just the boosters that this level offers, as the others have been hidden by
        // ShowBoosters.
        for (const auto& [type, tool] : _BoosterToolDic)
            if (tool->GetNode().Active()) types.push_back(type);
        PopupManager::Instance().Open(PageId::BoostersHelpPopup, BoostersHelpRequest{types});
    });
    instructionButton->AddListener([] { PopupManager::Instance().Open(PageId::BoostInstructionPopup); });
    boostButton->AfterClick = [this] { UpdateButtons(); };
    for (BoosterTool* tool :
         {static_cast<BoosterTool*>(removeThreeCardsToolTool.Get()),
          static_cast<BoosterTool*>(removeCardsTool.Get()), static_cast<BoosterTool*>(deskWildTool.Get())}) {
        // The tool type is the key by which level rows, requests and guides find a booster, so
        // their names have to match it exactly.
        _BoosterToolDic[tool->ToolType()] = tool;
        tool->SetPurchase([this](BoosterTool& wanted) { BuyTool(wanted); });
    }
}

void StartGamePopup::BeforeOpen(const std::optional<StartGameRequest>& request) {
    // Comes first, since it may replace the parameters and select a booster. Opened with nothing,
    // the popup keeps its earlier game and stake.
    if (request) ReadRequest(*request);
    levelText->SetText(IsPuzzle() ? LocalizedText("txtDailyPuzzle")
                                  : LocalizedText("txtLevel", LevelNumber()));
    // Nobody stakes more than he has chosen for this game, to which a look at the store belongs.
    if (request && request->Level) boostButton->Set(1);
    boostButton->SetActive(true);
    // SetActive(true) must run before this, because it computes the limit that EnableIncrease
    // reads. The node is then hidden if there is just one stake to choose from, or for a puzzle.
    boostButton->GetNode().SetActive(boostButton->EnableIncrease() && !IsPuzzle());
    // Also updates each booster, which drops a selection that the free uses no longer cover.
    UpdateButtons();
    goal->SetText(Goal());
    const LevelEntity* guided = IsPuzzle() ? nullptr : Config(LevelNumber());
    // A puzzle passes no guides, so the preview holds back no kind for them.
    preview->Show(Layout(LevelNumber()), guided ? guided->GuideTypeList : std::vector<GuideType>());
    // Has to come before GuidePlayer, which passes over boosters that are not active.
    ShowBoosters();
    ShowActivities();
    FollowPrice();
    if (!IsPuzzle()) GuidePlayer();
}

void StartGamePopup::BeforeClose() {
    boostButton->StopAllShiny();
    for (const auto& [type, tool] : _BoosterToolDic) tool->ShowShiny(false);
}

void StartGamePopup::ReadRequest(const StartGameRequest& request) {
    if (request.Level) _Parameters = *request.Level;
    const auto bought = _BoosterToolDic.find(request.BoughtBooster);
    // Only marks the booster; the update in BeforeOpen checks whether there are enough uses to
    // keep it selected.
    if (bought != _BoosterToolDic.end()) bought->second->IsSelected = true;
}

std::string StartGamePopup::Goal() const {
    if (IsPuzzle()) return LocalizedText("txtGoal");
    if (TriPeaksNormalHandler::Instance().HasWonAll()) return LocalizedText("txtAllLevelsWon");
    const int level = LevelNumber(), entry = Entry(level);
    // Comes before the comparison of entries, so on levels 2 and 3 the advice wins even if the
    // entry rises. From level 4 on, an entry of 150 after one of 100 is announced.
    if (level > 1 && level <= LevelsWithAdvice) return LocalizedText("txtAceAndKing");
    return level > 1 && entry > Entry(level - 1) ? LocalizedText("txtEntryRises", LocalizedNumber(entry))
                                                 : LocalizedText("txtGoal");
}

// The player's level, or the last there is. A puzzle has the table and the boosters of another one.
int StartGamePopup::LevelNumber() const {
    if (IsPuzzle()) return TriPeaksDailyPuzzleHandler::Instance().Model().LevelNumber;
    const LevelEntity* latest = GameData::Instance().GetLatestLevelConfig();
    // Without a latest config this falls back on the player's level, which may have no row.
    // Callers go through Config for that reason.
    return latest ? latest->LevelNumber : UserInfo::Instance().Level();
}

// The calendar has said what a puzzle costs.
StartGamePlayButton::Costs StartGamePopup::Price() const {
    // Empty costs also mean that a puzzle uses up no ticket.
    return IsPuzzle() ? StartGamePlayButton::Costs{}
                      : StartGamePlayButton::GetCosts(LevelNumber(), boostButton->Multiple().Multiple);
}

void StartGamePopup::ShowPrice() {
    using enum GameActivityCategory;
    IGameActivities& activities = IGameActivities::Current();
    // A puzzle is shown as free without a countdown, whereas free play shows the time at which it
    // ends.
    if (IsPuzzle())
        playButton->ShowFree();
    else if (activities.HasStart(FreePlayActivity))
        playButton->ShowFree(activities.GetActivity(FreePlayActivity)->EndTime);
    else
        playButton->ShowPrice(Price());
}

void StartGamePopup::UpdateButtons() {
    const BoostEntity& boost = boostButton->Multiple();
    // Without a row there is no price to work out, and the button keeps what it showed.
    if (Config(LevelNumber())) ShowPrice();
    // Boosters follow BoosterMultiple, which is a field of its own beside the Multiple used for
    // the price.
    for (const auto& [type, tool] : _BoosterToolDic) tool->SetMultiple(boost.BoosterMultiple);
}

void StartGamePopup::ShowBoosters() {
    // Hides all of them first, so that none is left over from a level shown earlier.
    for (const auto& [type, tool] : _BoosterToolDic) tool->GetNode().SetActive(false);
    int offered = 0;
    if (const LevelEntity* config = Config(LevelNumber()))
        for (const std::string& type : config->Tools) {
            const auto tool = _BoosterToolDic.find(type);
            // A type in the level's row that has no button here is passed over and doesn't count
            // as offered.
            if (tool == _BoosterToolDic.end()) continue;
            tool->second->GetNode().SetActive(true);
            ++offered;
        }
    boosterToolsContainer->SetActive(offered > 0);
}

// Cheaper games are offered to whoever has learned how to play, and would pay.
void StartGamePopup::ShowActivities() {
    using enum GameActivityCategory;
    IGameActivities& activities = IGameActivities::Current();
    activityWidget->Hide();
    if (IsPuzzle()) return;
    if (activities.HasStart(KeepWinActivity)) activityWidget->Show(KeepWinActivity, true);
    // The row is checked before the price is asked for. A ticket that covers the whole entry
    // leaves no coins to save, and then there is no offer.
    const bool costsCoins = Config(LevelNumber()) && Price().coins > 0;
    // The offer also needs an ad that can be shown, and is left out while tickets are discounted
    // already.
    if (LevelNumber() >= FirstDiscount && costsCoins && !activities.HasStart(TicketDiscountActivity) &&
        CommHelper::EnabledShowRewardAd())
        activityWidget->Show(None, true);
}

// Nobody pays more than he sees, though his free hour ends while he looks at it.
void StartGamePopup::FollowPrice() {
    IGameActivities& activities = IGameActivities::Current();
    for (const auto cheaper :
         {GameActivityCategory::FreePlayActivity, GameActivityCategory::TicketDiscountActivity})
        if (activities.HasStart(cheaper))
            TaskManager::Instance()->Add(TaskEntity::OneTime(
                Id() + EnumName(cheaper), activities.GetActivity(cheaper)->EndTime, [this] {
                    // The task may run after the popup has closed, when there is nothing to
                    // update.
                    if (IsActive) UpdateButtons();
                }));
}

// ---- guides

void StartGamePopup::GuidePlayer() {
    for (const GuideType guide : GameData::Instance().GetLevelGuideList(LevelNumber()))
        if (GuideTo(guide)) return;
}

bool StartGamePopup::GuideTo(GuideType guide) {
    // A guide already seen returns false, which lets the loop go on to the next.
    if (UserInfo::Instance().HasGuid(guide)) return false;
    if (guide == GuideType::PlayGame)
        return ExtensionMethod::Guide({.GuideType = guide,
                                       .GuideTarget = playButton->RectT(),
                                       .FingerFade = true,
                                       .Delay = GuideDelay,
                                       .ExtraX = 5,
                                       .ExtraY = 5},
                                      false);
    // Whatever is neither the play guide nor one of these two is taken for a booster's guide.
    if (guide != GuideType::MultiPlay2 && guide != GuideType::MultiPlay3) return GuideToBooster(guide);
    return ExtensionMethod::Guide({.GuideType = guide,
                                   .GuideTarget = boostButton->GetNode(),
                                   .ShowBtn = true,  // a higher stake is the player's own wish
                                   .ShowArrow = true,
                                   .Delay = GuideDelay,
                                   .ExtraX = 5,
                                   .ExtraY = 5},
                                  false);
}

// Whoever is shown a booster can also try it.
bool StartGamePopup::GuideToBooster(GuideType guide) {
    const auto found = _BoosterToolDic.find(EnumName(guide));
    // A guide that names no booster, or one this level doesn't offer, is skipped and gives nothing
    // away.
    if (found == _BoosterToolDic.end() || !found->second->ActiviSelf()) return false;
    BoosterTool& tool = *found->second;
    // Tops the free uses up to what the current multiplier asks: with 3 needed and 1 in hand, 2
    // are given. After that a tap selects the booster instead of opening the purchase.
    const int missing = boostButton->Multiple().BoosterMultiple - tool.FreeTimes();
    if (missing > 0) {
        UserInfo::Instance().AddFreeTool(tool.ToolType(), missing);
        Log::Info(Id(), "解锁道具:{0},免费奖励{1}个", tool.ToolType(), missing);
    }
    // Starts unselected, so that the player's tap turns it on rather than off. During a free
    // activity UpdateUI selects it again.
    tool.IsSelected = false;
    tool.UpdateUI();
    return ExtensionMethod::Guide({.GuideType = guide,
                                   .ShapeType = GuideShapeType::Circle,
                                   .GuideTarget = tool.RectT(),
                                   .LeftFree = {preview->GetNode()},
                                   .ShowArrow = true,
                                   .Delay = GuideDelay},
                                  false);
}

// ---- playing

// Pays once the level has started: one that can't start costs nothing.
void StartGamePopup::Play() {
    const int level = LevelNumber();
    if (!Config(level)) return MsgBox::LocalizationToast("txtLevelMissing");
    const BoostEntity& boost = boostButton->Multiple();
    // Worked out afresh rather than read from the button, so an activity that has just ended
    // counts.
    const StartGamePlayButton::Costs costs = Price();
    if (!StartGamePlayButton::CanPay(costs)) return OfferCoins(*this);

    // Boosters and costs are settled before the page changes, so what is charged is what went into
    // the game.
    const std::vector<BoosterTool*> boosters = ChosenBoosters();
    GameParameters parameters{.PlayMode = _Parameters.PlayMode, .Source = Id(), .Multiple = boost};
    // The game gets each booster once, whatever number of uses is charged for it below.
    for (const BoosterTool* tool : boosters) parameters.Tools[tool->ToolType()] = 1;
    Close(false);
    ScreenManager::Instance().ForceOpen(PageId::GamePage, parameters);
    // Leaves before anything is paid if another screen is still the current one.
    if (ScreenManager::Instance().CurrentScreenId() != PageId::GamePage) return;
    StartGamePlayButton::Pay(costs);
    for (const BoosterTool* tool : boosters)
        if (!tool->HasInfinityActiv())
            UserInfo::Instance().AddFreeTool(tool->ToolType(), -boost.BoosterMultiple);
}

std::vector<BoosterTool*> StartGamePopup::ChosenBoosters() const {
    std::vector<BoosterTool*> chosen;
    // Checks the uses again instead of relying on the selection alone, since Play deducts them
    // without a check of its own. Hidden boosters are left out even if they are still marked as
    // selected.
    for (const auto& [type, tool] : _BoosterToolDic)
        if (tool->ActiviSelf() && tool->IsSelected &&
            (tool->HasInfinityActiv() || tool->FreeTimes() >= boostButton->Multiple().BoosterMultiple))
            chosen.push_back(tool);
    return chosen;
}

void StartGamePopup::BuyTool(BoosterTool& tool) {
    const std::string type = tool.ToolType();
    // Offers just what is lacking: with 3 needed and 1 in hand the popup opens at a count of 2.
    // The lower bound keeps the count at 1 or more.
    const int missing = std::max(1, boostButton->Multiple().BoosterMultiple - tool.FreeTimes());
    // The price of a single use, as the purchase popup multiplies it by the count.
    const int price = GameData::Instance().GetToolCost(LevelNumber(), type, 1, 1);
    PopupManager::Instance().Enqueue(PageId::BuyBoosterToolPopup, BoosterOffer{type, price, missing});
    Close(false);
}

}  // namespace Game
