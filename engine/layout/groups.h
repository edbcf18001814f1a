#pragma once

#include <vector>

#include "engine/graphics/text.h"
#include "engine/layout/layout.h"

namespace Engine {

struct Padding {
    float left = 0, bottom = 0, right = 0, top = 0;
    void BindFields(FieldBinder& binder) { binder.All("0, 1, 2, 3", left, bottom, right, top); }
};

// Places the active children of its node in their order, from the upper left. A child is moved only when its
// place changes, so tweens may move it meanwhile.
class LayoutGroup : public LayoutRule, public Measured {
public:
    Padding padding;
    HorizontalAlign align = HorizontalAlign::Center;
    VerticalAlign valign = VerticalAlign::Top;

protected:
    void OnCreate() override { GetNode().hasRows = true; }
    void OnDestroy() override { GetNode().hasRows = false; }
    void OnActivate() override;
    std::vector<Node*> LaidOut() const;
    float PaddingAlong(Axis axis) const;
    // Where contents of this length begin, counted from the left or upper edge.
    float Start(Axis axis, float length) const;

    struct Slot {
        Node* child;
        float start, size;
    };
    void Place(Axis axis, const std::vector<Slot>& slots);

private:
    struct Placed {
        const Node* child;
        unsigned deactivations;  // a pooled child may have been elsewhere in between
        float position;
        friend bool operator==(const Placed&, const Placed&) = default;
    };
    std::vector<Placed> placed[2];
    TEMPLATE_FIELDS(LayoutGroup, LayoutRule, padding, align, valign)
};

// How a group sizes its children along one axis: not at all, as their contents want, or so that they fill it.
NAMED_ENUM(ChildSize, Own, Content, Fill)

// Common to the row and the column.
class LinearGroup : public LayoutGroup {
public:
    float spacing = 0;
    ChildSize childWidth = ChildSize::Own, childHeight = ChildSize::Own;
    bool shrinks = false;  // the whole group, when its children need more room than it has

    float ContentSize(Axis axis) const override;
    void PlaceChildren(Axis axis) override;

protected:
    virtual Axis Direction() const = 0;

private:
    float SizeOf(const Node& child, Axis axis, float filled) const;
    TEMPLATE_FIELDS(LinearGroup, LayoutGroup, spacing, childWidth, childHeight, shrinks)
};

class HorizontalGroup final : public LinearGroup {
public:
    HorizontalGroup() { valign = VerticalAlign::Middle; }

protected:
    Axis Direction() const override { return Axis::X; }
    TEMPLATE_FIELDS(HorizontalGroup, LinearGroup)
};

class VerticalGroup final : public LinearGroup {
protected:
    Axis Direction() const override { return Axis::Y; }
    TEMPLATE_FIELDS(VerticalGroup, LinearGroup)
};

// Equal cells, row by row.
class GridGroup final : public LayoutGroup {
public:
    Vec2 cellSize{100, 100}, spacing;
    int columns = 0;  // 0: as many as the rows need, or as fit into the width
    int rows = 0;     // counts only without columns

    float ContentSize(Axis axis) const override;
    void PlaceChildren(Axis axis) override;

private:
    int Columns(int count) const;
    TEMPLATE_FIELDS(GridGroup, LayoutGroup, cellSize, spacing, columns, rows)
};

}  // namespace Engine
