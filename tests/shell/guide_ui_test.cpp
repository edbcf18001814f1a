/*
 * Builds the guide page from a small template and checks where the common message stands, how tall
 * its frame is and how open messages are counted. Within a test the calls share one widget, so
 * each starts from the state the last one left.
 */
#include "game/shell/guide/guide_ui.h"

#include "tests/framework_ui/pages.h"

namespace Game {
namespace {

struct GuideUITest : PagesTest {
    GuideUI* guides = nullptr;
    GuideWidget* tip = nullptr;

    // Only the common message exists.
    void SetUp() override {
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete before Create reads it.
        std::ofstream(folder / "Prefabs/Guides.json") << R"({ "components": ["GuideUI"], "children": [
            { "name": "commonMsgGuid", "components": ["GuideWidget"], "active": false, "children": [
                { "name": "uiContainer", "size": [400, 300], "children": [
                    { "name": "message", "components": ["Text", "YQText"] },
                    { "name": "button", "components": ["TouchArea", "YQButton"], "children": [
                        { "name": "btnText", "components": ["Text", "YQText"] }] }] }] }] })";
        guides = Templates::Create("Guides", Scene::Current().Root()).Get<GuideUI>();
        tip = guides->GetNode().GetInChildren<GuideWidget>(true);
    }
    Vec2 Frame() const { return tip->GetNode().Find("uiContainer")->Size(); }
};

TEST_F(GuideUITest, AMessageStandsOverItsPointAndIsShorterWithoutAButton) {
    // The x of the point is ignored. With a button y becomes 50 + 270 = 320; without one the frame
    // loses 100 in height and the place half of that, 50 + 220 = 270. Stay keeps the place of the
    // row before it, so the order of the rows matters.
    const struct {
        Vec3 pos;
        bool showButton;
        Vec3 place;
        float height;
    } cases[] = {{{70, 50, 0}, true, {0, 320, 0}, 300},
                 {GuideWidget::Stay, false, {0, 320, 0}, 200},
                 {{70, 50, 0}, false, {0, 270, 0}, 200},
                 {GuideWidget::Centre, true, {0, 0, 0}, 300}};
    for (const auto& [pos, showButton, place, height] : cases) {
        guides->ShowCommonMsg("Hello", showButton, nullptr, pos, 0, 0);
        EXPECT_EQ(tip->GetNode().LocalPosition(), place);
        EXPECT_EQ(Frame().y, height);
        EXPECT_TRUE(tip->GetNode().Active());
    }
}

TEST_F(GuideUITest, OpenMessagesAreCountedAndNeverFewerThanNone) {
    guides->HideCommonMsg();
    EXPECT_EQ(guides->GuidCounter(), 0);
    guides->FirstLevelGuid(true, "Play", GuideWidget::Centre, true, 0);
    guides->ShowWatchAdGuide(true, nullptr);  // its widget is missing
    // Both calls count, even the one that has no widget to show.
    EXPECT_EQ(guides->GuidCounter(), 2);
    guides->ClearAllGuide();
    EXPECT_FALSE(guides->HasGuidMsgPopup());
    EXPECT_FALSE(tip->GetNode().Active());
}

}  // namespace
}  // namespace Game
