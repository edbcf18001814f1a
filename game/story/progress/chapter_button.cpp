/*
 * Turns a pooled button into one chapter's book, which hands that chapter to the caller's click
 * handler.
 */
#include "game/story/progress/chapter_button.h"

#include "game/story/progress/story_manager.h"

namespace Game {

COMPONENT(ChapterButton)

void ChapterButton::Initial(const StoryEntity& entity, std::function<void(const StoryEntity&)> click) {
    Data = entity;
    // A reused button would otherwise also open its former chapter.
    RemoveAllListeners();
    AddListener([this, click] { click(Data); });
    if (const Sprite* cover = StoryManager::Instance().GetChapterBtnSprite(Data.StoryId))
        Bkg()->SetSprite(cover);
    Text()->SetText(LocalizedText(Fmt("txt_story_name_{0}", Data.StoryId)));
}

}  // namespace Game
