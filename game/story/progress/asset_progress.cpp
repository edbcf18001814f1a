/*
 * Turns the progress into one line of text and back. Read collects both halves in local lists
 * first and replaces the members at the end, so the entries of a half are exchanged as a whole and
 * not merged with the old ones.
 */
#include "game/story/progress/asset_progress.h"

#include <algorithm>

#include "engine/basics/numbers.h"
#include "framework/core/extension_helper.h"

namespace Game {

std::string AssetProgress::ToText() const {
    std::vector<std::string> assets;
    for (const auto& [id, status] : UnlockAssets) assets.push_back(Fmt("{0}:{1}", id, int(status)));
    return ExtensionHelper::ToStr(assets) + "#" + ExtensionHelper::ToStr(CompletedTaskIds);
}

bool AssetProgress::Read(const std::string& text) {
    const auto halves = ExtensionHelper::SplitFields(text, '#');
    bool sound = true;
    OrderedMap<int, AssetStatus> assets;
    for (const std::string& piece : ExtensionHelper::Split(halves[0], ',')) {
        const auto pair = ExtensionHelper::SplitFields(piece, ':');
        if (pair.size() != 2) continue;
        const auto id = ParseInt(pair[0]), status = ParseInt(pair[1]);
        // "1:1,x:1" still yields building 1, but the result is false.
        if (id && status)
            assets[*id] = AssetStatus(*status);
        else
            sound = false;
    }
    std::vector<int> tasks;
    if (halves.size() > 1)
        for (const std::string& piece : ExtensionHelper::Split(halves[1], ',')) {
            const auto id = ParseInt(piece);
            if (!id)
                sound = false;
            else if (std::ranges::find(tasks, *id) == tasks.end())
                tasks.push_back(*id);
        }
    // A half that yields no entry leaves its member as it was.
    if (!assets.empty()) UnlockAssets = assets;
    if (!tasks.empty()) CompletedTaskIds = tasks;
    return sound;
}

}  // namespace Game
