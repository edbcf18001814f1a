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
    if (tripeaks) _GameList.push_back({tripeaks, &TriPeaksNormalHandler::Instance()});
    if (klondike) _GameList.push_back({klondike, &KlondikeNormalHandler::Instance()});
    Log::Info(Id(), "当前支持的游戏类别数:{0}", _GameList.size());
}

void GamePage::LoadData() {
    LoadSaveData();
    for (const auto& [view, handler] : _GameList) {
        view->Initial();
        view->GetNode().SetActive(false);
        handler->GameView = view;
        Log::Info(Id(), "正在加载[{0}]关卡数据...", NameOf(*handler));
        handler->LoadLevelData();
    }
}

void GamePage::LoadSaveData() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    for (const auto& [view, handler] : _GameList) {
        const std::string name = NameOf(*handler);
        if (!saved || saved->empty()) {
            Log::Info(Id(), "[{0}]无存档数据", name);
            continue;
        }
        Log::Info(Id(), "正在加载[{0}]存档数据...", name);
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
    for (const auto& [view, handler] : _GameList)
        for (const auto& [key, value] : handler->ConstructSaveData()) record[key] = value;
    return record;
}

// ---- a level

void GamePage::BeforeFirstOpen() {
    for (const GamePageData& game : _GameList) game.View->BeforeFirstShow();
}

const GamePage::GamePageData* GamePage::Find(GameCategory category, PlayMode mode) const {
    for (const GamePageData& game : _GameList)
        if (game.Controller->Category() == category && game.Controller->Mode() == mode) return &game;
    return nullptr;
}

void GamePage::BeforeOpen(const GameParameters& request) {
    ICoinController::Current().RenewCoinToUI(true);
    GameParameters parameters = request;
    Log::Info(Id(), "进入游戏,来源:{0},类别:{1},模式:{2}", parameters.Source, parameters.Category,
              parameters.PlayMode);
    for (const GamePageData& game : _GameList) game.View->GetNode().SetActive(false);
    _ActiveGame = nullptr;
    const GamePageData* game = Find(parameters.Category, parameters.PlayMode);
    if (!game) throw std::runtime_error("nobody has levels for this game");
    parameters.GamePlay = game->Controller;
    game->View->StartGame(parameters);
    CommHelper::ChangeBackgroundMusic();
    game->View->BeforeShow();
    _ActiveGame = game->View;
}

void GamePage::AfterOpen() {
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
