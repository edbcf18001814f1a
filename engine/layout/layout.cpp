/*
 * Keeps the list of active layout rules and runs them, either all of them or those below one node.
 * For each axis the rules first fit their own nodes, from the innermost outwards, and then place
 * children from the outside in, so both passes rely on a list with parents first.
 */
#include "engine/layout/layout.h"

#include <algorithm>
#include <ranges>

namespace Engine {

COMPONENT(LayoutElement)

namespace {

std::vector<LayoutRule*>& Shown() {
    // Never destroyed, so that rules deactivated while the program exits still find it.
    static auto* rules = new std::vector<LayoutRule*>;
    return *rules;
}

int Depth(const Node& node) {
    return node.Parent() ? 1 + Depth(*node.Parent()) : 0;
}

// Parents before their children.
void Run(const std::vector<LayoutRule*>& rules) {
    for (const Axis axis : {Axis::X, Axis::Y}) {
        for (LayoutRule* rule : rules | std::views::reverse) rule->FitSelf(axis);
        for (LayoutRule* rule : rules) rule->PlaceChildren(axis);
    }
}

}  // namespace

void LayoutRule::OnActivate() {
    Shown().push_back(this);
}
void LayoutRule::OnDeactivate() {
    std::erase(Shown(), this);
}

void Layout::Settle() {
    std::vector<std::pair<int, LayoutRule*>> byDepth;
    for (LayoutRule* rule : Shown()) byDepth.emplace_back(Depth(rule->GetNode()), rule);
    // Rules of equal depth keep the order of their activation.
    std::ranges::stable_sort(byDepth, {}, &std::pair<int, LayoutRule*>::first);
    std::vector<LayoutRule*> rules;
    for (const auto& [depth, rule] : byDepth) rules.push_back(rule);
    Run(rules);
}

void Layout::Settle(Node& top) {
    Run(top.GetAllInChildren<LayoutRule>());
}

float Layout::ContentSize(const Node& node, Axis axis) {
    if (const auto* element = node.Get<LayoutElement>()) {
        const float preferred = axis == Axis::X ? element->preferredWidth : element->preferredHeight;
        // Zero is a valid preference; only a negative one leaves the question to the content.
        if (preferred >= 0) return preferred;
    }
    if (const auto* content = node.Get<Measured>()) return content->ContentSize(axis);
    return Along(node.Size(), axis);
}

}  // namespace Engine
