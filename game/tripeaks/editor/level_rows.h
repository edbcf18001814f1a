/*
 * Declares the rows of the editor's lists. EditorRow carries the selection mark and the click, and
 * the concrete rows add what they show. A row with a Data pointer doesn't own the record, which
 * has to outlive the row's use of it. Initial comes before any other call, since it sets that
 * pointer and the callbacks.
 */
#pragma once

#include "engine/widgets/input_field.h"
#include "framework/ui/yq_button.h"
#include "game/modes/card_num_seq.h"
#include "game/modes/level_template.h"

// Lines in the lists of a level editor. They show and change the records that level files are made of; the
// game itself opens none of them.
namespace Game {

// The flag and the marker node change together in SetSelected. A click doesn't select the row by
// itself; that is left to the callback.
class EditorRow : public YQButton {
public:
    bool Selected() const { return selected; }
    void SetSelected(bool value);

protected:
    // A template, so that the callback receives the concrete row type and needs no cast.
    template <class Row>
    static void Begin(Row& row, std::function<void(Row&)> click) {
        // A row that is set up again would otherwise still call its earlier callback as well.
        row.RemoveAllListeners();
        row.AddListener([&row, click = std::move(click)] { click(row); });
        row.SetSelected(false);
    }
    static void RenewColor(const YQText& text, bool isRight);

private:
    bool selected = false;
    Handle<Node> selectedContainer;
    TEMPLATE_FIELDS(EditorRow, YQButton, selectedContainer)
};

class LayoutItem final : public EditorRow {
public:
    int LayoutId = 0;
    void Initial(int layoutId, std::function<void(LayoutItem&)> click);
    TEMPLATE_FIELDS(LayoutItem, EditorRow)
};

class SeqItem final : public EditorRow {
public:
    const CardNumSeqEntity* Data = nullptr;
    void Initial(const CardNumSeqEntity& data, std::function<void(SeqItem&)> click);
    TEMPLATE_FIELDS(SeqItem, EditorRow)
};

// Says whether the template has a place for every card of its layout.
class TemplateItem final : public EditorRow {
public:
    // Null until Initial; Renew and IsCompleted read through it without a check.
    const LevelTemplate* Data = nullptr;
    void Initial(const LevelTemplate& data, int destionNumber, std::function<void(TemplateItem&)> click);
    void Renew();
    bool IsCompleted() const;
    static const char* ToChinese(LevelDifficulty difficulty);

private:
    int Placed() const;

    // How many cards the groups must hold together, as given by the caller of Initial.
    int _DestionCardNumber = 0;
    Handle<YQText> number, collectCardNumber;
    TEMPLATE_FIELDS(TemplateItem, EditorRow, number, collectCardNumber)
};

// A group that is filled by picking cards.
class GroupItem final : public EditorRow {
public:
    int GroupNumber = 0;
    // In the order they were picked, which is what lets Back() take off the latest one.
    std::vector<int> Items;  // serial numbers

    void Initial(int serialNo, std::function<void(GroupItem&)> click,
                 std::function<void(GroupItem&)> onValueChanged);
    void StartNew();
    void Push(int cardSerialNo);
    void Back();
    int Count() const { return static_cast<int>(Items.size()); }
    int Position() const;  // of its key
    void SetPositionText(int pos);

protected:
    void Init() override;

private:
    void ShowCount();

    std::function<void(GroupItem&)> _OnValueChanged;
    Handle<YQText> serialNoText, countText;
    Handle<InputField> position;
    TEMPLATE_FIELDS(GroupItem, EditorRow, serialNoText, countText, position)
};

// The key of a group, and the way through its cards.
class SeqGroupItem final : public EditorRow {
public:
    // Edited in place: a valid key or route goes straight into this record.
    CardNumSeqDetailEntity* Data = nullptr;
    void Initial(CardNumSeqDetailEntity& entity, bool keyInHandle,
                 std::function<void(CardNumSeqDetailEntity&)> renew);

protected:
    void Init() override;

private:
    // The key counts as a card too: five serial numbers make 6, and routes are looked up by that
    // number.
    int CardCount() const { return static_cast<int>(Data->CardSerialNos.size()) + 1; }
    void KeyChanged();
    void InputChanged();

    // Called after a new route has been stored, not after a change of key. It has to be set, as it
    // is called without a check.
    std::function<void(CardNumSeqDetailEntity&)> _Renew;
    Handle<YQText> groupNumberText, countText, unvalidNumberCount;
    Handle<InputField> keyInput, rangeInput, serialNoInput;
    TEMPLATE_FIELDS(SeqGroupItem, EditorRow, groupNumberText, countText, unvalidNumberCount, keyInput,
                    rangeInput, serialNoInput)
};

// Writes nothing back: the caller reads InputValue() and uses SerialNo to tell which entry it
// belongs to.
class ExtraParameterUI final : public UIBaseBehaviour {
public:
    int SerialNo = 0;
    void Initial(int serialNo, int value, const std::string& title);
    int InputValue() const;

private:
    Handle<YQText> titleText;
    Handle<InputField> numberInput;
    TEMPLATE_FIELDS(ExtraParameterUI, UIBaseBehaviour, titleText, numberInput)
};

}  // namespace Game
