#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/basics/geometry.h"
#include "engine/basics/named_enum.h"
#include "engine/scene/object.h"

namespace Engine {

class Component;
class Node;
struct Sprite;
struct NodeDescription;

// A template, or a part of one, of which a field makes copies.
struct Prefab {
    std::shared_ptr<const NodeDescription> description;
    explicit operator bool() const { return description != nullptr; }
    friend bool operator==(const Prefab&, const Prefab&) = default;
};

// Fills a component's fields from its template. A reference to a node or component is looked up under the
// field's own name unless the template gives another path; one that leads nowhere is an error.
class FieldBinder {
public:
    template <class... T>
    void All(std::string_view names, T&... fields) {
        (Bind(NextName(names), fields), ...);
    }

    void Bind(const std::string& field, bool& value);
    void Bind(const std::string& field, int& value);
    void Bind(const std::string& field, float& value);
    void Bind(const std::string& field, std::string& value);
    void Bind(const std::string& field, Vec2& value);
    void Bind(const std::string& field, Rect& value);
    void Bind(const std::string& field, Color& value);  // "#RRGGBB" or "#RRGGBBAA"
    void Bind(const std::string& field, const Sprite*& value);
    void Bind(const std::string& field, Prefab& value);

    template <class E>
    requires std::is_enum_v<E>
    void Bind(const std::string& field, E& value) {
        std::string text;
        if constexpr (NamedEnum<E>) {
            if (ReadText(field, text)) {
                const auto parsed = ParseEnum<E>(text);
                if (!parsed) Fail(field, "\"" + text + "\" is not one of its values");
                value = *parsed;
                return;
            }
        }
        int number = static_cast<int>(value);
        Bind(field, number);
        value = static_cast<E>(number);
    }
    template <class T>
    void Bind(const std::string& field, Handle<T>& value) {
        value = Refer<T>(field, FindReference(field, true));
    }
    template <class T>
    void Bind(const std::string& field, OptionalHandle<T>& value) {
        if (Node* node = FindReference(field, false)) value = Refer<T>(field, node);
    }
    template <class T>
    void Bind(const std::string& field, std::vector<Handle<T>>& values) {
        for (Node* node : FindReferences(field)) values.push_back(Refer<T>(field, node));
    }
    // Small records inside a component list their own fields in BindFields.
    template <class T>
    requires requires(T& record, FieldBinder& binder) { record.BindFields(binder); }
    void Bind(const std::string& field, T& record) {
        if (!Enter(field)) return;
        record.BindFields(*this);
        Leave();
    }
    template <class T>
    void Bind(const std::string& field, std::vector<T>& values) {
        const int count = Count(field);
        if (count < 0) return;
        values.assign(count, T{});
        for (int i = 0; i < count; ++i) {
            EnterList(field);
            Bind(std::to_string(i), values[i]);
            Leave();
        }
    }

private:
    friend class TemplateBuilder;
    class Source;
    explicit FieldBinder(Source& source) : source(source) {}

    template <class T>
    Handle<T> Refer(const std::string& field, Node* node);
    static std::string NextName(std::string_view& names);

    Node* FindReference(const std::string& field, bool required);
    std::vector<Node*> FindReferences(const std::string& field);
    bool ReadText(const std::string& field, std::string& text);
    bool Enter(const std::string& field);
    void EnterList(const std::string& field);
    void Leave();
    int Count(const std::string& field);
    [[noreturn]] void Fail(const std::string& field, const std::string& reason);

    Source& source;
};

// Component types by the name that templates use.
class ComponentTypes {
public:
    using Maker = std::unique_ptr<Component> (*)();
    static std::map<std::string, Maker>& All();

    template <class T>
    static bool Add() {
        if constexpr (!std::is_abstract_v<T>)
            All()[T::TypeName] = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
        return true;
    }
};

}  // namespace Engine

// Last in a component's class: its name in templates, its base, and the fields that the template fills.
#define TEMPLATE_FIELDS(Class, Base, ...)                     \
public:                                                       \
    void BindFields(::Engine::FieldBinder& binder) override { \
        Base::BindFields(binder);                             \
        __VA_OPT__(binder.All(#__VA_ARGS__, __VA_ARGS__);)    \
    }                                                         \
    TEMPLATE_NAME(Class)

// The name alone, for a component that writes its own BindFields.
#define TEMPLATE_NAME(Class)                        \
public:                                             \
    static constexpr const char* TypeName = #Class; \
    const char* ClassName() const override;

// Stands once in a component's source file and makes the type known to templates. Only there: were it done in
// the header, every file that includes it would build the class anew.
#define COMPONENT(Class)                   \
    const char* Class::ClassName() const { \
        return TypeName;                   \
    }                                      \
    [[maybe_unused]] static const bool known##Class = ::Engine::ComponentTypes::Add<Class>();
