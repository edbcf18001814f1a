#pragma once

#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/controls/page_view.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/records/story_records.h"

namespace Game {

// The book of a finished chapter: what happened, and a few things that were kept. Without a story it opens
// where it was closed.
class StoryBookPopup final : public PopupWith<std::optional<StoryEntity>>, public ILocalizationBehaviour {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<StoryEntity>& story) override;

    void NotifyLanguageChanged() override;
    void LanguageChangedBeforeRegister() override {}

private:
    void Write();
    void ConstructContentPages();
    void ShowPictures();
    void ClickStoryFragment(const std::string& imageId);
    void CloseDetail();

    Handle<YQText> chapterName, chapterTitle;
    Handle<PageView> pageView;
    Handle<Node> pictureContainer;
    Prefab chapterContentPagePrefab, picturePrefab;
    Handle<YQButton> detailButton;
    Handle<Image> detailPicture;
    Handle<YQText> detailDescription;
    std::optional<ObjPool> _ChapterContentPagePool;
    StoryEntity _CurrentStory;
    TEMPLATE_FIELDS(StoryBookPopup, Popup, chapterName, chapterTitle, pageView, pictureContainer,
                    chapterContentPagePrefab, picturePrefab, detailButton, detailPicture, detailDescription)
};

}  // namespace Game
