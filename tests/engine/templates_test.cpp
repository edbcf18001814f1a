/*
 * Builds node trees from JSON templates in a temporary resource folder, and checks one good page
 * and a list of broken ones. The templates nest: Page uses Frame, and both use Label. The Panel
 * component on the page gets its fields filled with values from the JSON and with references to
 * nodes in the finished tree. A broken template must end in a TemplateError that names the culprit
 * and must leave the scene as it was.
 */
#include "engine/scene/templates.h"

#include <gtest/gtest.h>

#include "engine/scene/canvas_group.h"
#include "engine/scene/scene.h"
#include "engine/widgets/text.h"
#include "tests/engine/template_folder.h"

namespace Engine {
namespace {

NAMED_ENUM(Mood, Calm, Merry)

struct Skin {
    Color tint;
    int level = 3;
    // The names pair up with the arguments by position, so both lists need the same order.
    void BindFields(FieldBinder& binder) { binder.All("tint, level", tint, level); }
};

// Holds one field of each kind that the test binds. The page doesn't mention title, which is found
// by its own name in the tree. A missing title is an error, whereas badge may stay empty.
struct Panel : Component {
    Handle<Text> title;
    OptionalHandle<Node> badge;
    std::vector<Handle<Text>> rows;
    Mood mood = Mood::Calm;
    std::vector<Skin> skins;
    Prefab row;
    int created = 0;
    // The sum tells the failures apart: 2 means called twice, and 100 means called before title
    // was bound.
    void OnCreate() override { created += title ? 1 : 100; }
    TEMPLATE_FIELDS(Panel, Component, title, badge, rows, mood, skins, row)
};
COMPONENT(Panel)

struct TemplatesTest : testing::Test, TemplateFolder {
    TemplatesTest() {
        Write("Label", R"({ "components": ["Text"], "size": [200, 40], "wrap": false })");
        // The attribute "heading" stands for the text of bar/title, and "contents" names the node
        // that takes in the children of a page using this frame. That is why the page's list ends
        // up at body/list.
        Write("Frame",
              R"({ "size": [400, 300], "attributes": { "heading": "bar/title/text" }, "contents": "body",
            "children": [ { "name": "bar", "children": [ { "use": "Label", "name": "title" } ] },
                          { "name": "body" } ] })");
        // "rows" names a parent and collects the texts below it, while "row" takes a single node
        // as a pattern for copies.
        Write("Page", R"({ "use": "Frame", "components": [ { "component": "Panel", "mood": "Merry",
                "skins": [ { "tint": "#ff0000" }, { "level": 7 } ], "rows": "list", "row": "list/first" } ],
            "heading": "Welcome",
            "children": [ { "name": "list", "children": [ { "use": "Label", "name": "first", "text": "1" },
                                                          { "use": "Label", "name": "second", "text": "2" } ] } ] })");
    }
};

TEST_F(TemplatesTest, BuildsAPageFromItsParts) {
    Node& node = Templates::Create("Page", Scene::Current().Root());
    const Panel& panel = *node.Get<Panel>();
    EXPECT_EQ(node.Size(), (Vec2{400, 300}));
    EXPECT_EQ(panel.title->GetText(), "Welcome");
    EXPECT_FALSE(panel.badge);
    ASSERT_EQ(panel.rows.size(), 2u);
    EXPECT_EQ(panel.rows[1]->GetText(), "2");
    EXPECT_TRUE(node.Find("body/list"));
    EXPECT_EQ(panel.mood, Mood::Merry);
    ASSERT_EQ(panel.skins.size(), 2u);
    EXPECT_EQ(panel.skins[0].tint, (Color{1, 0, 0, 1}));
    EXPECT_EQ(panel.skins[1].level, 7);
    EXPECT_EQ(panel.created, 1);  // once, and with everything bound

    Node& copy = Templates::Create(panel.row, node);
    EXPECT_EQ(copy.Get<Text>()->GetText(), "1");
}

TEST_F(TemplatesTest, NamesFileNodeAndField) {
    // Each case pairs a template with pieces that its error message must contain. "Broken" matches
    // the file name, which gets a number per case, so no case can be served by a template written
    // for an earlier one.
    const struct {
        const char* json;
        std::vector<std::string> parts;
    } cases[] = {
        {R"({ "components": ["Panel"] })", {"Broken", "title", "no node of that name"}},
        {R"({ "use": "Page", "name": "mine", "colour": "#ffffff" })", {"Broken", "mine", "colour"}},
        {R"({ "use": "Page", "set": { "nowhere/text": "x" } })", {"Broken", "nowhere"}},
        {R"({ "use": "Label", "color": "red" })", {"Broken", "color", "red"}},
        {R"({ "use": "Label", "size": "wide" })", {"Broken"}},
        {R"({ "components": [ { "component": "Text", "mod": 1 } ] })", {"Text has no field \"mod\""}},
        {R"({ "components": ["Ghost"] })", {"Ghost"}},
        {R"({ "name": )", {"Broken"}},
        {R"({ "use": "Gone" })", {"Gone.json", "missing"}},
    };
    int number = 0;
    const size_t before = Scene::Current().Root().Children().size();
    for (const auto& [json, parts] : cases) {
        const std::string name = "Broken" + std::to_string(number++);
        Write(name, json);
        try {
            Templates::Create(name, Scene::Current().Root());
            // Reached only if nothing was thrown. An exception of another type passes the handler
            // below and fails the test as well.
            ADD_FAILURE() << json << " was accepted";
        } catch (const TemplateError& error) {
            for (const std::string& part : parts)
                EXPECT_NE(std::string(error.what()).find(part), std::string::npos) << error.what();
        }
    }
    EXPECT_EQ(Scene::Current().Root().Children().size(), before);  // nothing half-built stays
}

}  // namespace
}  // namespace Engine
