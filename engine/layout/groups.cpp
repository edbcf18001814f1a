/*
 * Computes how much room a group wants and where its children go, one axis at a time.
 * PlaceChildren makes a Slot for each laid-out child, counted from the left or upper edge, and the
 * shared Place turns the slots into sizes, anchors and positions. Place remembers the last
 * positions of each axis and moves nobody while they stay the same. A grid may derive its columns
 * from its width, so the width has to be settled before the height.
 */
#include "engine/layout/groups.h"

namespace Engine {

COMPONENT(LayoutGroup)
COMPONENT(LinearGroup)
COMPONENT(HorizontalGroup)
COMPONENT(VerticalGroup)
COMPONENT(GridGroup)

// ---- what all groups share

// What happened to the children while nobody looked is unknown.
void LayoutGroup::OnActivate() {
    LayoutRule::OnActivate();
    // With nothing remembered, the next Place writes every child again, even if the wanted
    // positions are the old ones.
    for (auto& children : placed) children.clear();
}

std::vector<Node*> LayoutGroup::LaidOut() const {
    std::vector<Node*> result;
    for (const auto& child : GetNode().Children()) {
        const auto* element = child->Get<LayoutElement>();
        if (child->ActiveSelf() && !(element && element->ignoreLayout)) result.push_back(child.get());
    }
    return result;
}

float LayoutGroup::PaddingAlong(Axis axis) const {
    return axis == Axis::X ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::Start(Axis axis, float length) const {
    const float free = Along(GetNode().Size(), axis) - PaddingAlong(axis) - length;
    // The alignment values 0, 1 and 2 put none, half or all of the free room in front. Width 300,
    // padding 10 on both sides and length 200 leave 80, so value 1 starts at 10 + 40 = 50.
    // Contents that are too long make it negative and stick out accordingly.
    const float share = static_cast<float>(axis == Axis::X ? int(align) : int(valign)) / 2;
    return (axis == Axis::X ? padding.left : padding.top) + free * share;
}

void LayoutGroup::Place(Axis axis, const std::vector<Slot>& slots) {
    std::vector<Placed> wanted;
    for (const auto& [child, start, size] : slots) {
        // Slots count downwards but y grows upwards from the top anchor: start 10, size 40 and a
        // pivot in the middle give -10 - 20 = -30.
        const float position =
            axis == Axis::X ? start + size * child->Pivot().x : -start - size * (1 - child->Pivot().y);
        wanted.push_back({child, child->Deactivations(), position});
        Vec2 whole = child->Size();
        Along(whole, axis) = size;
        if (whole != child->Size()) child->SetSize(whole);
    }
    // Sizes are already set above; only moving is skipped here. An inactive group always writes,
    // since its memory can't be relied on.
    if (IsActive() && wanted == placed[int(axis)]) return;
    for (size_t i = 0; i < slots.size(); ++i) {
        Node& child = *slots[i].child;
        // Size and position are read before the anchors change and written back after them, so the
        // other axis keeps its values.
        const Vec2 size = child.Size();
        Vec2 min = child.AnchorMin(), max = child.AnchorMax(), at = child.AnchoredPosition();
        Along(min, axis) = Along(max, axis) = axis == Axis::X ? 0 : 1;
        Along(at, axis) = wanted[i].position;
        child.SetAnchors(min, max);
        child.SetSize(size);
        child.SetAnchoredPosition(at);
    }
    placed[int(axis)] = std::move(wanted);
}

// ---- rows and columns

float LinearGroup::SizeOf(const Node& child, Axis axis, float filled) const {
    switch (axis == Axis::X ? childWidth : childHeight) {
        case ChildSize::Own:
            return Along(child.Size(), axis);
        case ChildSize::Content:
            return Layout::ContentSize(child, axis);
        case ChildSize::Fill:
            return filled;
    }
    return 0;
}

float LinearGroup::ContentSize(Axis axis) const {
    float sum = 0, largest = 0;
    const auto children = LaidOut();
    for (const Node* child : children) {
        // A filling child is measured by its content here, because its share would depend on the
        // very size being asked for.
        const float size = SizeOf(*child, axis, Layout::ContentSize(*child, axis));
        sum += size;
        largest = std::max(largest, size);
    }
    if (axis == Direction() && !children.empty())
        largest = sum + spacing * static_cast<float>(children.size() - 1);
    return largest + PaddingAlong(axis);
}

void LinearGroup::PlaceChildren(Axis axis) {
    const auto children = LaidOut();
    const float inner = Along(GetNode().Size(), axis) - PaddingAlong(axis);
    const auto count = static_cast<float>(children.size());
    // Three children with spacing 10 in 320 get (320 - 20) / 3 = 100 each. Without children the
    // quotient is meaningless, but nobody uses it.
    const float filled = axis == Direction() ? (inner - spacing * (count - 1)) / count : inner;
    std::vector<Slot> slots;
    float length = 0;
    for (Node* child : children) {
        const float size = SizeOf(*child, axis, filled);
        slots.push_back({child, axis == Direction() ? length : Start(axis, size), size});
        length += size + spacing;
    }
    // The slots began at 0 because the start depends on the whole length. That includes one
    // spacing too many after the last child, which is taken off.
    if (axis == Direction())
        for (const float start = Start(axis, length - spacing); Slot & slot : slots) slot.start += start;
    Place(axis, slots);
    // Contents of 400 in a room of 300 scale the node to 0.75. While shrinks is set the scale is
    // written on each run, so it also returns to 1.
    if (shrinks && axis == Direction())
        GetNode().SetLocalScale(length - spacing > inner ? inner / (length - spacing) : 1);
}

// ---- grid

int GridGroup::Columns(int count) const {
    if (columns > 0) return columns;
    // Rounded up: 7 children in 3 rows need 3 columns.
    if (rows > 0) return std::max(1, (count + rows - 1) / rows);
    // One spacing is added since n cells have only n - 1 gaps: 320 with cells of 100 and spacing
    // 10 gives 330 / 110 = 3. The small addend below keeps an exact fit from being rounded down.
    const float inner = GetNode().Size().x - PaddingAlong(Axis::X) + spacing.x;
    return std::max(1, static_cast<int>((inner + 0.01f) / std::max(1.f, cellSize.x + spacing.x)));
}

float GridGroup::ContentSize(Axis axis) const {
    // Here the columns follow from the width, so the width can't follow from the columns.
    if (axis == Axis::X && columns <= 0 && rows <= 0) return GetNode().Size().x;
    const int count = static_cast<int>(LaidOut().size()), across = Columns(count);
    const int cells = axis == Axis::X ? across : (count + across - 1) / across;
    const float gap = Along(spacing, axis);
    return std::max(0.f, static_cast<float>(cells) * (Along(cellSize, axis) + gap) - gap) +
           PaddingAlong(axis);
}

void GridGroup::PlaceChildren(Axis axis) {
    const auto children = LaidOut();
    const int count = static_cast<int>(children.size()), across = Columns(count);
    // Fewer children than columns are aligned as the cells they fill, not as a full row.
    const int cells = axis == Axis::X ? std::min(across, count) : (count + across - 1) / across;
    const float size = Along(cellSize, axis), step = size + Along(spacing, axis);
    const float start = Start(axis, static_cast<float>(cells) * step - Along(spacing, axis));
    std::vector<Slot> slots;
    for (int i = 0; i < count; ++i) {
        const int cell = axis == Axis::X ? i % across : i / across;
        slots.push_back({children[i], start + static_cast<float>(cell) * step, size});
    }
    Place(axis, slots);
}

}  // namespace Engine
