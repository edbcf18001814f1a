/*
 * Shows one chapter as a book: its text cut into pages to turn, and its pictures, which open
 * enlarged with a description. Opening it stores the chapter, and both parts are then built from
 * that stored copy. A change of language writes only the texts again, since the pictures carry
 * none. The enlarged picture is a button over the book that fades in and out, and a click on it
 * closes it.
 */
#include "game/story/progress/story_book_popup.h"

#include "engine/graphics/pictures.h"
#include "engine/layout/groups.h"
#include "engine/scene/templates.h"
#include "game/data/page_id.h"
#include "game/story/progress/book_pages.h"

namespace Game {

COMPONENT(StoryBookPopup)

namespace {

constexpr float FadeTime = 0.3f;

bool WritesWithoutSpaces(LanguageCode language) {
    using enum LanguageCode;
    return language == Chinese || language == ChineseTraditional || language == Japanese;
}

}  // namespace

std::string StoryBookPopup::Id() const {
    return PageId::StoryBookPopup;
}

void StoryBookPopup::BeforeFirstOpen() {
    detailButton->AddListener([this] { CloseDetail(); });
    _ChapterContentPagePool.emplace(
        chapterContentPagePrefab, 5,
        &ObjPool::CreatePoolContainer(pageView->GetNode(), "ChapterPagePoolContainer"));
    LocalizationManager::Instance().Register(*this);
}

void StoryBookPopup::BeforeOpen(const std::optional<StoryEntity>& story) {
    // Without a story the former one stays, and its pages and pictures are built anew.
    if (story) _CurrentStory = *story;
    detailButton->RectT().SetActive(false);
    ShowPictures();
    Write();
}

void StoryBookPopup::NotifyLanguageChanged() {
    // A closed book needs no rewriting, because `BeforeOpen` writes it in the current language
    // anyway.
    if (!IsActive) return;
    // The open description is still in the former language, so it is hidden, not translated.
    detailButton->RectT().SetActive(false);
    Write();
}

// ---- the text

void StoryBookPopup::Write() {
    chapterName->SetText(LocalizedText(Fmt("txt_story_name_{0}", _CurrentStory.StoryId)));
    chapterTitle->SetText(LocalizedText(Fmt("txt_story_title_{0}", _CurrentStory.StoryId)));
    ConstructContentPages();
}

void StoryBookPopup::ConstructContentPages() {
    // Pages of the former text go back first, so that they neither remain in the view nor are
    // missing from the pool.
    _ChapterContentPagePool->BackToPool();
    Node& content = pageView->ScrollRectContent();
    const Vec2 area = content.Get<GridGroup>()->cellSize;
    const auto newPage = [&]() -> YQText& { return _ChapterContentPagePool->GetObject<YQText>(content); };

    YQText* page = &newPage();
    // Measures on the first real page, so font and width are those the reader will see. Each trial
    // overwrites that page's text, which is why the loop below writes page 0 again as well.
    const auto fits = [&](const std::string& text) {
        page->SetText(text);
        return page->TextUI()->PreferredSize(area.x).y <= area.y;
    };
    const auto pages =
        CutIntoPages(LocalizedText(Fmt("txt_story_describe_{0}", _CurrentStory.StoryId)),
                     WritesWithoutSpaces(LocalizationManager::Instance().CurrentLanguage()), fits);
    for (size_t i = 0; i < pages.size(); ++i) {
        if (i > 0) page = &newPage();
        page->SetText(pages[i]);
    }
    // The new pages get their places before the page view is set up with their number.
    Layout::Settle(content);
    pageView->Initial(static_cast<int>(pages.size()), nullptr);
}

// ---- the pictures

void StoryBookPopup::ShowPictures() {
    pictureContainer->DestroyChildren();
    for (const StoryFragmentEntity& fragment : _CurrentStory.Fragments) {
        const Sprite* sprite = Pictures::Get("Images/Story/" + fragment.ImageId);
        // A fragment without its picture is left out, and the others still appear.
        if (!sprite) continue;
        auto& picture = Templates::Create<YQButton>(picturePrefab, *pictureContainer);
        picture.GetNode().name = fragment.ImageId;
        picture.Bkg()->SetSprite(sprite);
        picture.AddListener([this, id = fragment.ImageId] { ClickStoryFragment(id); });
    }
}

void StoryBookPopup::ClickStoryFragment(const std::string& imageId) {
    detailPicture->SetSprite(Pictures::Get("Images/Story/" + imageId));
    detailDescription->SetText(
        LocalizedText(Fmt("txt_story_fragment_describe_{0}_{1}", _CurrentStory.StoryId, imageId)));
    Node& detail = detailButton->RectT();
    // A closing fade may still be running, and its end would hide the picture just chosen.
    Tweens::Kill(detail);
    detail.SetActive(true);
    detail.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    Tweens::Fade(detail, 1, FadeTime).SetEase(Ease::Linear);
}

void StoryBookPopup::CloseDetail() {
    Node& detail = detailButton->RectT();
    Tweens::Kill(detail);
    Tweens::Fade(detail, 0, FadeTime).SetEase(Ease::Linear).OnComplete([detail = Handle<Node>(detail)] {
        detail->SetActive(false);
    });
}

}  // namespace Game
