/*
 * Runs the level screen by joining each card game's view to the handlers of its modes. Initialize
 * fills _GameList, which loading, saving and opening all go through, so it has to come first.
 * BeforeOpen finds the handler for the requested category and mode and starts its view, and
 * AfterOpen shows it. _ActiveGame is set only when the start has succeeded, and the later steps
 * check it.
 */
#include "game/shell/level/game_page.h"

#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/services/coins.h"
#include "game/klondike/klondike_normal_handler.h"
#include "game/tripeaks/levels/tri_peaks_daily_puzzle_handler.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"

namespace Game {

COMPONENT(GamePage)

namespace {

std::string NameOf(const IGamePlay& handler) {
    return EnumName(handler.Category()) + "-" + EnumName(handler.Mode());
}

}  // namespace

std::string GamePage::Id() const {
    return PageId::GamePage;
}

// ---- start-up

void GamePage::Initialize() {
    SaveManager::Instance().Register(*this);
    Pair(tripeaks, {&TriPeaksNormalHandler::Instance(), &TriPeaksDailyPuzzleHandler::Instance()});
    Pair(klondike, {&KlondikeNormalHandler::Instance()});
    Log::Info(Id(), "当前支持的游戏类别数:{0}", _GameList.size());
}

void GamePage::Pair(const OptionalHandle<GameBase>& view, std::vector<IGamePlay*> handlers) {
    // A game without a view is left out altogether: its handlers load nothing, save nothing and
    // can't be found.
    if (!view) return;
    for (IGamePlay* handler : handlers) handler->GameView = view;
    _GameList.push_back({view, std::move(handlers)});
}

std::vector<IGamePlay*> GamePage::Handlers() const {
    std::vector<IGamePlay*> all;
    for (const GamePageData& game : _GameList)
        all.insert(all.end(), game.Handlers.begin(), game.Handlers.end());
    return all;
}

void GamePage::LoadData() {
    // The handlers get their saved state before the views are set up and the level data is loaded.
    LoadSaveData();
    for (const GamePageData& game : _GameList) {
        game.View->Initial();
        game.View->GetNode().SetActive(false);
    }
    for (IGamePlay* handler : Handlers()) {
        Log::Info(Id(), "正在加载[{0}]关卡数据...", NameOf(*handler));
        handler->LoadLevelData();
    }
}

void GamePage::LoadSaveData() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    for (IGamePlay* handler : Handlers()) {
        const std::string name = NameOf(*handler);
        if (!saved || saved->empty()) {
            Log::Info(Id(), "[{0}]无存档数据", name);
            continue;
        }
        Log::Info(Id(), "正在加载[{0}]存档数据...", name);
        // Caught for each handler, so that a broken record of one mode doesn't keep the others
        // from loading.
        try {
            const bool loaded = handler->LoadSaveData(*saved);
            Log::Info(Id(), "加载[{0}]存档数据{1}", name, loaded ? "成功" : "失败");
        } catch (const std::exception& error) {
            EventLog::Instance().ReportException(TypeName, "加载[" + name + "]存档数据", error);
        }
    }
}

std::optional<ValueMap> GamePage::GetSaveData() {
    ValueMap record;
    // All handlers write into one flat map, where a later value replaces an earlier one. Their
    // keys must therefore differ between modes.
    for (const IGamePlay* handler : Handlers())
        for (const auto& [key, value] : handler->ConstructSaveData()) record[key] = value;
    return record;
}

// ---- a level

void GamePage::BeforeFirstOpen() {
    for (const GamePageData& game : _GameList) game.View->BeforeFirstShow();
}

// Returns null when no handler fits, which BeforeOpen turns into an exception.
IGamePlay* GamePage::Find(GameCategory category, PlayMode mode) const {
    for (IGamePlay* handler : Handlers())
        if (handler->Category() == category && handler->Mode() == mode) return handler;
    return nullptr;
}

void GamePage::BeforeOpen(const GameParameters& request) {
    ICoinController::Current().RenewCoinToUI(true);
    // A copy, because the handler found below is added to it.
    GameParameters parameters = request;
    Log::Info(Id(), "进入游戏,来源:{0},类别:{1},模式:{2}", parameters.Source, parameters.Category,
              parameters.PlayMode);
    for (const GamePageData& game : _GameList) game.View->GetNode().SetActive(false);
    // Emptied before anything can throw. Otherwise a failed start would leave the previous game to
    // be shown.
    _ActiveGame = nullptr;
    parameters.GamePlay = Find(parameters.Category, parameters.PlayMode);
    if (!parameters.GamePlay) throw std::runtime_error("nobody has levels for this game");
    GameBase& view = *parameters.GamePlay->GameView;
    view.StartGame(parameters);
    CommHelper::ChangeBackgroundMusic();
    view.BeforeShow();
    // Set last, after StartGame and BeforeShow have both returned.
    _ActiveGame = view;
}

void GamePage::AfterOpen() {
    // Falls through to the message and the home page if no game has started, or if Guard reports
    // that showing it failed.
    if (_ActiveGame && Guard(Id(), [this] { _ActiveGame->Show(); })) return;
    MsgBox::LocalizationToast("txtLevelMissing");
    ScreenManager::Instance().ForceOpen(PageId::HomePage);
}

void GamePage::Restart() {
    if (_ActiveGame) _ActiveGame->Restart();
}

void GamePage::BeforeClose() {
    if (_ActiveGame) _ActiveGame->BeforeHide();
}

}  // namespace Game
