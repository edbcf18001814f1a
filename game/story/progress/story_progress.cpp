/*
 * Turns the record of bought pieces into one text and back, and finds gift boxes by adding up
 * their piece counts. Writing and parsing share their separators: a comma between chapters, a
 * colon after the chapter, a bar between pieces. Parsing keeps what it can read and hands back the
 * rest.
 */
#include "game/story/progress/story_progress.h"

#include <algorithm>
#include <numeric>

#include "engine/basics/numbers.h"
#include "framework/core/extension_helper.h"

namespace Game {

std::string WriteStoryProgress(const UnlockedFragments& progress) {
    std::vector<std::string> entries;
    for (const auto& [illustration, fragments] : progress)
        entries.push_back(Fmt("{0}:{1}", illustration, ExtensionHelper::ToStr(fragments, "|")));
    return ExtensionHelper::ToStr(entries);
}

ReadStoryProgress ParseStoryProgress(const std::string& text) {
    ReadStoryProgress result;
    for (const std::string& entry : ExtensionHelper::Split(text, ',')) {
        // The first field is read unchecked, so each entry has to give at least one.
        const auto halves = ExtensionHelper::SplitFields(entry, ':');
        const auto illustration = ParseInt(halves[0]);
        if (!illustration) {
            // The chapter's pieces go with it; later entries are still read.
            result.Unreadable.push_back(entry);
            continue;
        }
        // "5|x|5|9" gives 5 and 9: x is reported, the second 5 dropped silently.
        std::vector<int> fragments;
        if (halves.size() > 1)
            for (const std::string& piece : ExtensionHelper::Split(halves[1], '|')) {
                const auto fragment = ParseInt(piece);
                if (!fragment)
                    result.Unreadable.push_back(piece);
                else if (std::ranges::find(fragments, *fragment) == fragments.end())
                    fragments.push_back(*fragment);
            }
        // A chapter without readable pieces gets an empty list; one named twice keeps the last
        // list.
        result.Progress[*illustration] = fragments;
    }
    return result;
}

int CountForAllBoxes(const std::vector<IllustrationTaskReward>& boxes) {
    return std::accumulate(boxes.begin(), boxes.end(), 0, [](int sum, const IllustrationTaskReward& box) {
        return sum + box.FragmentsCount;
    });
}

std::optional<size_t> ReachedBox(const std::vector<IllustrationTaskReward>& boxes, int from, int to) {
    int sum = 0;
    for (size_t i = 0; i < boxes.size(); ++i) {
        sum += boxes[i].FragmentsCount;
        // Counts of 3, 4 and 5 put the boxes at 3, 7 and 12. From 3 to 7 gives index 1, as a box
        // already reached at the start doesn't count again.
        if (from < sum && sum <= to) return i;
    }
    return std::nullopt;
}

}  // namespace Game
