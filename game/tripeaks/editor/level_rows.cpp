/*
 * Fills the rows of the editor's lists from their records and takes typed values back. Each
 * Initial stores its record or number, writes the texts and, for the rows that can be clicked,
 * sets the click through Begin. The input fields report through OnEndEdit; a value is checked
 * first, and one that is refused leaves the record as it was.
 */
#include "game/tripeaks/editor/level_rows.h"

#include "engine/basics/numbers.h"
#include "framework/ui/pages/msg_box.h"
#include "game/cards/card_numbers.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(EditorRow)
COMPONENT(LayoutItem)
COMPONENT(SeqItem)
COMPONENT(TemplateItem)
COMPONENT(GroupItem)
COMPONENT(SeqGroupItem)
COMPONENT(ExtraParameterUI)

namespace {

constexpr Color Right{1, 1, 1}, Wrong{1, 0, 0};

// What is no number is out of every range.
int Number(const InputField& field) {
    // Minus one fails the checks for a key, a range and a route number alike, so text such as
    // "abc" needs no check of its own. Position and InputValue turn it into 0.
    return ParseInt(field.GetText()).value_or(-1);
}

}  // namespace

void EditorRow::SetSelected(bool value) {
    selected = value;
    selectedContainer->SetActive(value);
}

void EditorRow::RenewColor(const YQText& text, bool isRight) {
    text.TextUI()->SetColor(isRight ? Right : Wrong);
}

void LayoutItem::Initial(int layoutId, std::function<void(LayoutItem&)> click) {
    LayoutId = layoutId;
    Text()->SetText(std::to_string(layoutId));
    Begin(*this, std::move(click));
}

void SeqItem::Initial(const CardNumSeqEntity& data, std::function<void(SeqItem&)> click) {
    Data = &data;
    Text()->SetText(std::to_string(data.SerialNo));
    Begin(*this, std::move(click));
}

// ---- templates

void TemplateItem::Initial(const LevelTemplate& data, int destionNumber,
                           std::function<void(TemplateItem&)> click) {
    Data = &data;
    _DestionCardNumber = destionNumber;
    Renew();
    Begin(*this, std::move(click));
}

// Adds up the lists of all groups without looking for repeats: a card listed in two groups counts
// twice.
int TemplateItem::Placed() const {
    size_t placed = 0;
    for (const GroupEntity& group : Data->Groups) placed += group.SerialNoList.size();
    return static_cast<int>(placed);
}

void TemplateItem::Renew() {
    Text()->SetText(ToChinese(Data->Difficulty));
    number->SetText(std::to_string(Data->TemplateId));
    collectCardNumber->SetText(std::to_string(Placed()));
    // The colour follows the records as they are now, so Renew has to run again after the groups
    // of the template change.
    for (const YQText* text : {Text(), number.Get(), collectCardNumber.Get()})
        RenewColor(*text, IsCompleted());
}

bool TemplateItem::IsCompleted() const {
    // Too many is as wrong as too few: with 28 cards to place, both 27 and 29 turn the row red.
    return Placed() == _DestionCardNumber;
}

const char* TemplateItem::ToChinese(LevelDifficulty difficulty) {
    switch (difficulty) {
        case LevelDifficulty::VeryEase:
            return "极易";
        case LevelDifficulty::Ease:
            return "易";
        case LevelDifficulty::Normal:
            return "一般";
        case LevelDifficulty::Hard:
            return "难";
        case LevelDifficulty::VeryHard:
            return "极难";
        case LevelDifficulty::Guide:
            return "引导";
        default:
            return "错误";
    }
}

// ---- groups

void GroupItem::Init() {
    EditorRow::Init();
    // The listener looks up _OnValueChanged when the event comes, so Initial can replace the
    // callback without subscribing again.
    position->OnEndEdit += [this](const std::string&) {
        if (_OnValueChanged) _OnValueChanged(*this);
    };
}

void GroupItem::Initial(int serialNo, std::function<void(GroupItem&)> click,
                        std::function<void(GroupItem&)> onValueChanged) {
    GroupNumber = serialNo;
    serialNoText->SetText(std::to_string(serialNo));
    _OnValueChanged = std::move(onValueChanged);
    Begin(*this, std::move(click));
    StartNew();
}

// Empties the group but keeps its number and callbacks, so the same row can be filled anew.
void GroupItem::StartNew() {
    Items.clear();
    ShowCount();
    SetPositionText(0);
    SetSelected(false);
}

void GroupItem::Push(int cardSerialNo) {
    Items.push_back(cardSerialNo);
    ShowCount();
}

void GroupItem::Back() {
    // pop_back on an empty vector is undefined, so stepping back from an empty group changes
    // nothing.
    if (!Items.empty()) Items.pop_back();
    ShowCount();
}

void GroupItem::ShowCount() {
    countText->SetText(std::to_string(Count()));
    // An empty group shows in red until the first card is pushed.
    for (const YQText* text : {serialNoText.Get(), countText.Get()}) RenewColor(*text, Count() > 0);
}

int GroupItem::Position() const {
    return std::max(0, Number(*position));
}

void GroupItem::SetPositionText(int pos) {
    position->SetText(std::to_string(pos));
}

// ---- the numbers of a group

void SeqGroupItem::Init() {
    EditorRow::Init();
    keyInput->OnEndEdit += [this](const std::string&) { KeyChanged(); };
    for (const auto& field : {rangeInput, serialNoInput})
        field->OnEndEdit += [this](const std::string&) { InputChanged(); };
}

void SeqGroupItem::Initial(CardNumSeqDetailEntity& entity, bool keyInHandle,
                           std::function<void(CardNumSeqDetailEntity&)> renew) {
    // Set first, because CardCount() below reads through Data.
    Data = &entity;
    _Renew = std::move(renew);
    groupNumberText->SetText(std::to_string(entity.GroupNumber));
    countText->SetText(std::to_string(CardCount()));
    // For a key that isn't in the hand, -1 is shown in place of a number of fillers.
    unvalidNumberCount->SetText(keyInHandle ? std::to_string(entity.UnvalidNumbers.size()) : "-1");
    keyInput->SetText(std::to_string(entity.KeyNumber));
    const auto& routes = GameData::Instance().Combinations;
    // An id without a route leaves both inputs empty; the user then has to enter range and number
    // before a route can be found.
    const auto route = routes.find(entity.CombinationRouteId);
    rangeInput->SetText(route == routes.end() ? "" : std::to_string(route->second.Range));
    serialNoInput->SetText(route == routes.end() ? "" : std::to_string(route->second.SerialNo));
    SetSelected(false);
}

// The other cards go along with their key.
void SeqGroupItem::KeyChanged() {
    // A refused key returns before anything is written; the text stays in the field for
    // correction.
    const int key = Number(*keyInput);
    if (key < 1 || key > CardNumbers::NumberInSuit)
        return MsgBox::Toast(Fmt("输入的Key取值范围错误,必须在区间[1,{0}]", CardNumbers::NumberInSuit));
    // The distance is taken from the old key, so KeyNumber may change only after the loop. Going
    // from key 5 to key 8 moves a card of rank 3 to rank 6.
    for (int& number : Data->Numbers) number = CardNumbers::Add(number, key - Data->KeyNumber, true);
    Data->KeyNumber = key;
}

void SeqGroupItem::InputChanged() {
    const int range = Number(*rangeInput), serial = Number(*serialNoInput);
    if (range < 1) return MsgBox::Toast("输入的圈定必须为正整数");
    if (serial < 0) return MsgBox::Toast("输入的牌路序号必须为非负整数");
    // Only routes for this number of cards are searched, and the first with the given range and
    // number wins. The id is stored before _Renew runs, so the callback sees the new route.
    for (const CombinationRouteEntity* route : GameData::Instance().GetCombinationRoutes(CardCount())) {
        if (route->Range != range || route->SerialNo != serial) continue;
        Data->CombinationRouteId = route->CombinationRouteId;
        return _Renew(*Data);
    }
    MsgBox::Toast(Fmt("获取组合数据失败(圈定:{0},序号:{1})", range, serial));
}

// ---- extra parameters

void ExtraParameterUI::Initial(int serialNo, int value, const std::string& title) {
    SerialNo = serialNo;
    titleText->SetText(title);
    numberInput->SetText(std::to_string(value));
}

int ExtraParameterUI::InputValue() const {
    // Empty, unreadable and negative input all count as 0.
    return std::max(0, Number(*numberInput));
}

}  // namespace Game
