/*
 * Finds the figures below its own node once and lends them out by role id. Lookups that fail are
 * logged and return null, so callers must test the result.
 */
#include "game/story/dialogue/roles_manager.h"

#include "framework/core/reports/log.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(RolesManager)

namespace {
constexpr auto LogTag = "RolesManager";
}

void RolesManager::Initial() {
    // Has to run while the figures still hang here, before any is lent. A role without a node gets
    // no entry; one whose node has no Figure gets an empty handle, which the lookups test for.
    for (const auto& [id, role] : GameData::Instance().Roles)
        if (const Node* figure = GetNode().Find(role.ImageId)) _Roles[id] = figure->Get<Figure>();
}

Figure* RolesManager::GetRole(int roleId) const {
    const auto role = _Roles.find(roleId);
    if (role != _Roles.end() && role->second) return role->second.Get();
    Log::Error(LogTag, "不存在角色[{0}]动画", roleId);
    return nullptr;
}

const FigureAnimation* RolesManager::GetAnimation(int roleId, int emojiId) const {
    const auto& emojis = GameData::Instance().Emojis;
    const auto emoji = emojis.find(emojiId);
    const auto role = _Roles.find(roleId);
    const FigureAnimation* animation = emoji == emojis.end() || role == _Roles.end() || !role->second
                                           ? nullptr
                                           : role->second->Find(emoji->second.AnimationName);
    if (!animation) Log::Error(LogTag, "获取角色[{0}]表情[{1}]失败", roleId, emojiId);
    return animation;
}

}  // namespace Game
