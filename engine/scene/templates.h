#pragma once

#include <stdexcept>
#include <string>

#include "engine/scene/node.h"

namespace Engine {

// Names the file, the node and the field.
struct TemplateError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Object templates: one readable file a page or part, see resources/templates/README.md for the format.
class Templates {
public:
    // By path below the resource folder's Prefabs/, without extension.
    static Prefab Load(const std::string& path);
    static bool Exists(const std::string& path);
    // All of a folder, by name.
    static std::vector<Prefab> InFolder(const std::string& path);
    static Node& Create(const Prefab& prefab, Node& parent);
    static Node& Create(const std::string& path, Node& parent) { return Create(Load(path), parent); }
    // Another one of the template part that `original` was made from, beside it.
    static Node& Copy(const Node& original, Node& parent);
    template <class T>
    static T& Create(const Prefab& prefab, Node& parent) {
        Node& node = Create(prefab, parent);
        if (T* component = node.Get<T>()) return *component;
        throw TemplateError(node.name + ": the template has no such component at its root");
    }
};

}  // namespace Engine
