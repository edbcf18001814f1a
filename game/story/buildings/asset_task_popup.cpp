/*
 * Lists the repairs that are open now and closes with the one the player picks. Each opening takes
 * lines from a pool, fills them from the current tasks and then, for a player who has not had this
 * guide, points at the first line. The result carries the task and whether the guide was showing
 * the way.
 */
#include "game/story/buildings/asset_task_popup.h"

#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetTaskPopup)

std::string AssetTaskPopup::Id() const {
    return PageId::AssetTaskPopup;
}

void AssetTaskPopup::BeforeFirstOpen() {
    _ItemPool.emplace(itemPrefab, 3, &ObjPool::CreatePoolContainer(scrollRect->GetNode(), Id() + "_Task"));
}

void AssetTaskPopup::BeforeOpen() {
    gemText->SetText(LocalizedNumber(UserInfo::Instance().Gems()));
    guided = false;
    InitialTasks();
    scrollRect->SetPosition(Axis::Y, 1);
    StartCoroutine(CheckGuide(), true);
}

void AssetTaskPopup::InitialTasks() {
    // The pointers go before the lines return to the pool, so that none is left to a line that has
    // been given back.
    _Tasks.clear();
    _ItemPool->BackToPool();
    for (const AssetTaskEntity* task : AssetManager::Instance().CurrentTasks()) {
        auto& item = _ItemPool->GetObject<AssetTaskItem>(*scrollRect->content);
        item.GetNode().name = Fmt("Repair{0}", task->TaskId);
        item.Initial(*task, [this](AssetTaskItem& chosen) {
            // Read at the tap, not when the line is filled: guided changes later, when CheckGuide
            // gets that far.
            Close(false, ChosenRepair{chosen.Data, guided});
        });
        _Tasks.push_back(&item);
    }
    emptyText->SetActive(_Tasks.empty());
    emptyText->SetLocalizationText(AssetManager::Instance().AllCompleted() ? "txtAllRepaired"
                                                                           : "txtNoRepairs");
}

Routine AssetTaskPopup::CheckGuide() {
    const UserInfo& user = UserInfo::Instance();
    // No guide without a line to point at, and none towards a repair that can't be paid for. The
    // empty list is tested first because front() needs an entry.
    if (_Tasks.empty() || user.HasGuid(GuideType::LocateAssetDetail) ||
        user.Gems() < _Tasks.front()->Data->Cost())
        co_return;
    SetAnimContainerInterable(false);
    co_await Seconds(0.3f);
    SetAnimContainerInterable(true);
    // The popup may have been closed during the wait.
    if (!IsActive) co_return;
    guided = ExtensionMethod::Guide({.GuideType = GuideType::LocateAssetDetail,
                                     .GuideTarget = _Tasks.front()->Button(),
                                     .LeftFree = {_Tasks.front()->GetNode()},
                                     .FingerFade = true,
                                     .ExtraX = 5,
                                     .ExtraY = 5},
                                    false);
}

}  // namespace Game
