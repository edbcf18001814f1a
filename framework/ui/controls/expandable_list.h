/*
 * Shows a long column of records with few rows: each record has an empty place of the right
 * height, and rows from a pool are put only into places in view. Initial must be called once after
 * construction; it makes the places and listens to the scroll view. A row's Expand and Collapse go
 * through callbacks set by the list, which tweens the height of the place and refreshes the
 * visible rows at every step. The callbacks hold the list's address, so it must stay where it is
 * while the scroll view or a tween can still call it.
 */
#pragma once

#include <functional>
#include <set>
#include <vector>

#include "engine/scene/scene.h"
#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "framework/core/reports/log.h"

namespace Pellam {

// A row that can be opened to a taller form. The list tells it what to show.
template <class T>
class ExpandableListItem : public UIBaseBehaviour {
public:
    // The record shown at present; it changes when the row is reused.
    int Index = 0;
    // Set only when the opening tween has completed, so a row still opening can't be collapsed.
    bool IsExpanded = false;
    std::function<void(ExpandableListItem&, bool autoScroll)> ExpandAction;
    std::function<void(ExpandableListItem&, bool expandNewItem)> CollapseAction;

    virtual void Initialize(const T& dataObject) = 0;  // once
    virtual void Initialize() = 0;                     // when it is used again
    virtual void Renew(const T& dataObject) = 0;
    virtual float GetExpandHeigh() = 0;  // what it needs more when it is open
    virtual void BeforeExpand() {}
    virtual void AfterExpand() {}
    // An override must clear the flag too, or call this one; CollapseListItem relies on it to
    // ignore closed rows.
    virtual void AfterCollapse() { IsExpanded = false; }
    virtual void Removed() { IsExpanded = false; }

    void Expand(bool autoScroll) {
        BeforeExpand();
        if (ExpandAction) ExpandAction(*this, autoScroll);
    }
    void Collapse(bool expandNewItem) {
        if (CollapseAction) CollapseAction(*this, expandNewItem);
    }
};

// A column of such rows, at most one of them open. Every record has its place in the scroll view's content,
// which is a VerticalGroup with its pivot at the top; only places that can be seen hold a row.
template <class T>
class ExpandableListHandler {
public:
    using Item = ExpandableListItem<T>;
    std::function<void(Item&)> OnItemCreated;

    ExpandableListHandler(std::vector<T> dataSource, const Prefab& itemPrefab, ScrollView& scrollRect)
        : data(std::move(dataSource)),
          scroll(scrollRect),
          content(*scrollRect.content),
          pool(itemPrefab, 1, &ObjPool::CreatePoolContainer(scrollRect.GetNode())) {
        // One row is borrowed to measure the closed height. It isn't entered in `known`, so it
        // still gets its first Initialize when a place uses it.
        Node& sample = pool.GetObject();
        itemSize = sample.Size();
        ObjPool::BackToPool(sample);
    }

    void Initial() {
        for (size_t i = 0; i < data.size(); ++i) {
            Node& place = Scene::Current().Create("item_" + std::to_string(i), content);
            // With its height set, an empty place keeps the content as long as if all rows were
            // there.
            place.SetSizeDelta(itemSize);
            places.push_back({place, nullptr});
        }
        scroll.OnMoved += [this] { UpdateList(); };
        Reset();
    }

    // To the top, with all rows closed.
    void Reset() {
        isMoving = false;
        expanded = -1;
        content.SetAnchoredPosition({content.AnchoredPosition().x, 0});
        for (Place& place : places) {
            Remove(place);
            place.node->SetSizeDelta(itemSize);
        }
        UpdateList();
    }

    // Makes the row first if its place is out of view. An index without a place throws
    // std::out_of_range.
    void Expand(int index) { Fill(index).Expand(true); }

    void Refresh() {
        // Places without a row need nothing, since Fill renews a row whenever it puts one in.
        for (size_t i = 0; i < places.size(); ++i)
            if (places[i].row) places[i].row->Renew(data[i]);
    }

private:
    static constexpr auto LogTag = "ExpandableListHandler";
    static constexpr float Duration = 0.2f;

    struct Place {
        Handle<Node> node;
        Item* row;
    };

    // Distance from the top of the content down to the upper edge of the place: at y = -150 with
    // an edge 50 above the pivot, 150 - 50 = 100.
    float Top(const Node& place) const { return -place.LocalPosition().y - place.LocalRect().Top(); }
    float ViewHeight() const { return scroll.GetNode().Size().y; }

    void UpdateList() {
        // Positions come from the layout, which must first take in places whose size has just
        // changed.
        Layout::Settle(content);
        const float scrolled = content.AnchoredPosition().y;
        for (int i = 0; i < static_cast<int>(places.size()); ++i) {
            const Node& place = *places[i].node;
            const float top = Top(place);
            // With a view of 300 scrolled by 120 and rows of 100, the places from 100 to 500 are
            // seen, that is 1 to 4; one that merely touches the edge is not.
            const bool isVisible = top < scrolled + ViewHeight() && top + place.Size().y > scrolled;
            // The open row is kept even out of view, because ExpandListItem uses it without a null
            // check to close it.
            if (isVisible)
                Fill(i);
            else if (i != expanded)
                Remove(places[i]);
        }
    }

    Item& Fill(int index) {
        Place& place = places.at(index);
        if (place.row) return *place.row;
        Item& row = pool.template GetObject<Item>(*place.node);
        place.row = &row;
        // The row fills its place and so grows with it during the tween.
        row.GetNode().Stretch();
        row.Index = index;
        row.ExpandAction = [this](Item& item, bool autoScroll) { ExpandListItem(item, autoScroll); };
        row.CollapseAction = [this](Item& item, bool another) { CollapseListItem(item, another); };
        // The pool hands out used rows again. A new one is prepared with its record and announced,
        // a known one only reset; both then get the record through Renew.
        if (known.insert(&row).second) {
            row.Initialize(data[index]);
            if (OnItemCreated) OnItemCreated(row);
        } else {
            row.Initialize();
        }
        row.Renew(data[index]);
        return row;
    }

    void Remove(Place& place) {
        if (!place.row) return;
        ObjPool::BackToPool(place.row->GetNode());
        // Clears the open state, so that the row doesn't come back as open for another record.
        place.row->Removed();
        place.row = nullptr;
    }

    void ExpandListItem(Item& row, bool autoScroll) {
        if (isMoving) return Log::Info(LogTag, "上次展开或折叠操作未完成");
        const float height = itemSize.y + row.GetExpandHeigh();
        Log::Debug(LogTag, "展开项[{0}],高度:{1}", row.Index, height - itemSize.y);
        // Must come before `expanded` changes: ScrollToMiddle needs the old index to allow for the
        // row about to close. With autoScroll the list scrolls only after the opening, when the
        // heights are final.
        if (!autoScroll) ScrollToMiddle(row.Index, height);
        // Passing true leaves the scrolling and `expanded` to this method.
        if (expanded >= 0) places[expanded].row->Collapse(true);
        expanded = row.Index;
        Resize(row, height, [this, &row, height, autoScroll] {
            row.IsExpanded = true;
            if (autoScroll) ScrollToMiddle(row.Index, height);
        });
        row.AfterExpand();
    }

    void CollapseListItem(Item& row, bool expandNewItem) {
        if (isMoving || !row.IsExpanded) return;
        Log::Debug(LogTag, "折叠项[{0}]", row.Index);
        if (!expandNewItem) {
            ScrollToMiddle(row.Index, itemSize.y);
            expanded = -1;
        }
        Resize(row, itemSize.y, [&row] { row.AfterCollapse(); });
        // A row closing alone blocks further moves until its tween ends. When another one opens,
        // that row's Resize takes over the block.
        isMoving = !expandNewItem;
    }

    void Resize(const Item& row, float height, std::function<void()> done) {
        isMoving = true;
        // Leftover momentum would otherwise move the content against the tween.
        scroll.StopMovement();
        Tweens::Size(*places[row.Index].node, {itemSize.x, height}, Duration)
            .SetEase(Ease::Linear)
            .OnUpdate([this] { UpdateList(); })
            .OnComplete([this, done] {
                // Released before `done`, so that a callback may start the next move.
                isMoving = false;
                done();
            });
    }

    // As it will be when that row has that height and every other one is closed.
    void ScrollToMiddle(int index, float height) {
        const Node& place = *places[index].node;
        // Rows of 100, view 300, row 2 open at 160, row 5 to open at 160: its top is 560 and the
        // whole 1060 + 60 = 1120. Closing row 2 takes 60 from both, leaving 500 and 1060.
        float top = Top(place), whole = content.Size().y + height - place.Size().y;
        if (expanded >= 0 && expanded != index) {
            const float closing = places[expanded].node->Size().y - itemSize.y;
            whole -= closing;
            if (expanded < index) top -= closing;
        }
        // Centres the row, here at 500 + (160 - 300) / 2 = 430, leaving 70 above and below. A row
        // taller than the view is aligned at its top instead.
        const float view = ViewHeight(), middle = height > view ? top : top + (height - view) / 2;
        // Row 0 would give -70 and stays at 0. The inner max keeps the upper limit from falling
        // below the lower one when the content is shorter than the view.
        const float target = std::clamp(middle, 0.f, std::max(0.f, whole - view));
        Tweens::MoveAnchoredY(content, target, Duration).SetEase(Ease::Linear);
    }

    // Matches `places` index by index, which is why it can't change after construction.
    const std::vector<T> data;
    ScrollView& scroll;
    Node& content;
    ObjPool pool;
    Vec2 itemSize;
    std::vector<Place> places;
    std::set<const Item*> known;  // rows that have been made ready once
    // -1 when no row is open; otherwise set as soon as the opening starts.
    int expanded = -1;
    bool isMoving = false;
};

}  // namespace Pellam
