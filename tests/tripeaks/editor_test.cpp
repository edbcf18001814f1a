/*
 * Drives the rows and cards of the level editor as a user would and checks the data behind them.
 * Create builds a part from its template in the current scene, so each test has a HeadlessTable
 * first. Write fills a field and ends the edit; the rows then change the group they were given or
 * call back.
 */
#include <gtest/gtest.h>

#include "engine/scene/templates.h"
#include "game/data/tables/game_data.h"
#include "game/tripeaks/editor/card_item_in_level_editor.h"
#include "game/tripeaks/editor/level_rows.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

template <class Part>
Part& Create(const std::string& name) {
    return *Templates::Create("Editor/" + name, Scene::Current().Root()).Get<Part>();
}

// Both calls are needed: the first only puts the text in, the second tells the row that the input
// is finished.
void Write(Component& row, const std::string& field, const std::string& text) {
    auto* input = row.GetNode().Find(field)->Get<InputField>();
    input->SetText(text);
    input->OnEndEdit(text);
}

}  // namespace

// The numbers follow their key within the suit; only ways that exist are taken.
TEST(LevelEditor, ChangesKeyAndWayOfAGroup) {
    HeadlessTable table;
    const auto& routes = GameData::Instance().GetCombinationRoutes(3);
    ASSERT_GE(routes.size(), 2u);
    CardNumSeqDetailEntity group;
    group.KeyNumber = 1;
    group.CardSerialNos = {4, 5};
    group.Numbers = {13, 2};
    group.CombinationRouteId = routes[0]->CombinationRouteId;
    int renewed = 0;
    auto& row = Create<SeqGroupItem>("SeqGroupItem");
    row.Initial(group, true, [&](CardNumSeqDetailEntity&) { ++renewed; });

    // Of these only 3 lies within 1 to 13. The numbers 13 and 2 are the neighbours of key 1,
    // counted round the suit, so for key 3 they become 2 and 4, whatever was typed before.
    for (const char* key : {"14", "0", "", "3"}) Write(row, "keyInput", key);
    EXPECT_EQ(group.KeyNumber, 3);
    EXPECT_EQ(group.Numbers, (std::vector{2, 4}));

    // Set without ending the edit: the range is taken together with the serial number, when that
    // is finished.
    row.GetNode().Find("rangeInput")->Get<InputField>()->SetText(std::to_string(routes[1]->Range));
    Write(row, "serialNoInput", "9999");
    EXPECT_EQ(renewed, 0);
    Write(row, "serialNoInput", std::to_string(routes[1]->SerialNo));
    EXPECT_EQ(renewed, 1);
    EXPECT_EQ(group.CombinationRouteId, routes[1]->CombinationRouteId);
}

TEST(LevelEditor, ATemplateIsCompleteWithAPlaceForEveryCard) {
    HeadlessTable table;
    LevelTemplate data;
    data.Difficulty = LevelDifficulty::Hard;
    data.Groups.resize(2);
    data.Groups[0].SerialNoList = {0, 1};
    data.Groups[1].SerialNoList = {2};
    auto& row = Create<TemplateItem>("TemplateItem");
    // The groups have places for 2 + 1 = 3 cards, so 2 is too few and 4 too many.
    for (const int cards : {2, 3, 4}) {
        row.Initial(data, cards, [](TemplateItem&) {});
        EXPECT_EQ(row.IsCompleted(), cards == 3);
        EXPECT_EQ(row.Text()->TextUI()->GetColor() == Color{}, cards == 3);
    }
    EXPECT_EQ(row.Text()->Text(), "难");
}

// What is changed on a card reaches its record only when it is kept.
TEST(LevelEditor, ChecksACardBeforeItIsKept) {
    HeadlessTable table;
    const auto data = std::make_shared<CardData>();
    data->CardType = CardType::Common;
    data->IsShow = true;
    auto& card = Create<CardItemInLevelEditor>("Card");
    card.Init(data);
    struct Case {
        CardType type;
        bool isShow;
        std::vector<int> params;
        bool isRight;
    };
    // The order matters at the end: the last case is a right one and stays in editorData, from
    // where RenewDataFromUI takes it below.
    for (const auto& [type, isShow, params, isRight] : {Case{CardType::Common, false, {}, true},
                                                        {CardType::Random, false, {}, false},
                                                        {CardType::Key, true, {0}, false},
                                                        {CardType::Add, true, {6}, false},
                                                        {CardType::Obstacle, true, {}, false},
                                                        {CardType::Obstacle, true, {4}, false},
                                                        {CardType::Obstacle, true, {3}, true}}) {
        card.editorData = {type, isShow, params};
        EXPECT_EQ(card.Check(), isRight) << EnumName(type);
    }
    // Seven checks have left the record as it was.
    EXPECT_EQ(data->CardType, CardType::Common);
    card.GetNode().SetLocalPosition({40, 50});
    card.RenewDataFromUI();
    EXPECT_EQ(data->NodeParams, std::vector{3});
    // The third number is filled with 0, as the node was moved in two dimensions.
    EXPECT_EQ(data->Position, (std::vector<float>{40, 50, 0}));
}
