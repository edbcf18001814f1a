/*
 * Checks that themed controls wear the active theme, that the choice survives a restart and that
 * listeners are told of a change. Controls are built from small templates, the theme manager is
 * started with or without saved data, and the tests then read back sprites, colours or counts.
 * Switching the theme reaches controls that already exist, while one made later takes on the
 * current theme as it is created.
 */
#include "framework/ui/theme_behaviour.h"
#include "framework/ui/yq_button.h"
#include "tests/framework_core/heard_console.h"
#include "tests/framework_ui/controls.h"

namespace Pellam {
namespace {

using ThemeTest = ControlsTest;

// Its own sprite is Wood, so a test can tell whether a theme has replaced it.
const char* const Button =
    R"({ "components": ["Image", { "component": "YQButton", "skinId": "Table" }], "sprite": "Wood" })";

std::string Shown(const Component& control) {
    return control.GetNode().Get<Image>()->GetSprite()->name;
}

TEST_F(ThemeTest, IsWornByControlsMadeBeforeAndAfter) {
    Templates::Create("Themes", Scene::Current().Root());
    // Made before Initial, so it keeps its own sprite until the themes are there.
    const auto& before = MakeControl<YQButton>(Button);
    EXPECT_EQ(Shown(before), "Wood");
    ThemeManager& themes = *ThemeManager::Instance();
    themes.Initial();
    const auto& after = MakeControl<YQButton>(Button);
    const auto& plain = MakeControl<Themes::ImageThemeBehaviour>(
        R"({ "components": ["Image", { "component": "ImageThemeBehaviour", "id": "Table" }] })");
    // The controls have different types, so the list must name their common base.
    for (const Component* control : std::initializer_list<const Component*>{&before, &after, &plain})
        EXPECT_EQ(Shown(*control), "Green");

    // With true the change is gradual: the new sprite is set at once, while the old one fades on a
    // child node that is gone after 1.1 seconds.
    themes.SetActiveTheme("Wine", true);
    EXPECT_EQ(Shown(before), "Red");
    EXPECT_EQ(before.GetNode().Children().size(), 1u);  // the old picture, fading
    Wait(1.1);
    EXPECT_TRUE(before.GetNode().Children().empty());

    EXPECT_EQ(themes.GetSkin("Frame")->sprite->name, "Wood");
    EXPECT_EQ(themes.GetSkin("Ink")->beginColor, (Color{1, 0, 0, 1}));  // its own beats the shared one
    const HeardConsole console;
    Log::LogLevel = LogType::Error;
    // A skin the theme lacks gives null and an error that names both theme and skin.
    EXPECT_EQ(themes.GetSkin("Lamp"), nullptr);
    EXPECT_TRUE(console.Holds("主题[Wine]不存在元素[Lamp]"));
}

TEST_F(ThemeTest, ComesBackAfterARestart) {
    // The stray commas are deliberate: empty entries are dropped on loading, so the list is saved
    // again as "Old,Wine".
    WriteSave("ThemeManager", {{"ActiveThemeId", "Wine"}, {"UnlockedThemes", ",Old,,Wine,"}});
    ThemeManager& themes = StartThemes();
    EXPECT_EQ(themes.ActiveTheme()->Id, "Wine");
    EXPECT_EQ(themes.GetSaveData(), (ValueMap{{"ActiveThemeId", "Wine"}, {"UnlockedThemes", "Old,Wine"}}));
    EXPECT_FALSE(themes.IsLocked(*themes.ActiveTheme()));
}

TEST_F(ThemeTest, FallsBackToTheFirstTheme) {
    // The saved theme does not exist, so the first one becomes active. It is unlocked although the
    // save lists no unlocked themes, while the second stays locked.
    WriteSave("ThemeManager", {{"ActiveThemeId", "Gone"}});
    ThemeManager& themes = StartThemes();
    EXPECT_EQ(themes.ActiveTheme()->Id, "Felt");
    EXPECT_FALSE(themes.IsLocked(themes.DefaultTheme()));
    EXPECT_TRUE(themes.IsLocked(*themes.Themes()[1]));
}

TEST_F(ThemeTest, ColoursLettersFromEndToEnd) {
    StartThemes().SetActiveTheme("Wine", false);
    const char* const label = R"({ "components": ["Text", { "component": "YQText", "skinId": "Ink",
                                   "skin": { "skinType": "Color" } }] })";
    auto& text = MakeControl<YQText>(label);
    const auto colours = [&] {
        // Heights -5, 0 and 5 give the end, middle and beginning of the gradient: blue, an even
        // mix and red. The widths are out of order, so a mix-up of the axes would show.
        std::vector<Vertex> vertices{{{3, -5}, {}, {}}, {{9, 0}, {}, {}}, {{4, 5}, {}, {}}};
        text.ModifyMesh(vertices);
        return std::vector{vertices[0].color, vertices[1].color, vertices[2].color};
    };
    EXPECT_EQ(colours(), (std::vector<Color>{{0, 0, 1, 1}, {0.5f, 0, 0.5f, 1}, {1, 0, 0, 1}}));

    text.ModifyColor({1, 1, 0, 1}, {0, 0, 0, 1}, Direction::Horizontal, 0);
    // Along the horizontal the second vertex lies furthest out, at 9, and takes the first colour
    // in full.
    EXPECT_EQ(colours()[1], (Color{1, 1, 0, 1}));
    EXPECT_EQ(ThemeManager::Instance()->GetSkin("Ink")->beginColor,
              (Color{1, 0, 0, 1}));  // others keep theirs
}

// Counts how often it is told and can change the list of listeners in the middle of a round.
struct Leaver : IThemeBehaviour {
    int told = 0;
    std::function<void()> then;
    void NotifyThemeChanged(bool) override {
        ++told;
        if (then) then();
    }
    // Left uncounted, so told holds nothing but the calls to NotifyThemeChanged.
    void ThemeChangedBeforeRegister() override {}
};

TEST_F(ThemeTest, TellsEverybodyWhoStays) {
    ThemeManager& themes = StartThemes();
    Leaver first, second, third, late;
    // First is registered twice and is therefore told twice in the first round.
    for (Leaver* one : {&first, &first, &second, &third}) themes.Register(*one);
    // Runs while the manager is still telling its listeners. Third must not be skipped when others
    // leave, and late is told in the same round.
    second.then = [&] {
        themes.UnRegister(first);
        themes.UnRegister(second);
        themes.Register(late);
    };
    themes.SetActiveTheme("Wine", false);
    EXPECT_EQ(std::tuple(first.told, second.told, third.told, late.told), std::tuple(2, 1, 1, 1));
    themes.SetActiveTheme("Wine", false);
    // Removing first once ended both its registrations, so it stays at 2 and second at 1. Third
    // and late are told again, although Wine was already active.
    EXPECT_EQ(std::tuple(first.told, second.told, third.told, late.told), std::tuple(2, 1, 2, 2));
}

}  // namespace
}  // namespace Pellam
