/*
 * Turns records, containers and single values into Value trees and back, with the branch for a
 * type chosen at compile time. RECORD gives a struct a tuple of references to its fields and a
 * list of their names; VisitFields walks the two side by side, and ToValue and ReadValue recurse
 * through it. Most scalars are read by way of their text, which lets a number fill a string and
 * the other way round.
 */
#pragma once

#include <stdexcept>
#include <string>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/basics/fmt.h"
#include "engine/basics/value.h"

namespace Engine {

// The names in "a, b, c".
std::vector<std::string> FieldNamesIn(std::string_view list);

// Stands in a record and lists the fields that are saved and read by name:
//     struct Stage { int Total = 0; std::string Title; RECORD(Total, Title) };
#define RECORD(...)                                                                         \
    auto Fields() {                                                                         \
        return std::tie(__VA_ARGS__);                                                       \
    }                                                                                       \
    auto Fields() const {                                                                   \
        return std::tie(__VA_ARGS__);                                                       \
    }                                                                                       \
    static const std::vector<std::string>& FieldNames() {                                   \
        static const std::vector<std::string> names = ::Engine::FieldNamesIn(#__VA_ARGS__); \
        return names;                                                                       \
    }

template <class T>
concept Record = requires(T record) {
    record.Fields();
    T::FieldNames();
};

// A value that doesn't fit where it is read into.
struct CastError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Calls visit(name, field) for every field of a record.
template <class R, class Visit>
void VisitFields(R& record, Visit visit) {
    // Names and fields are matched by position alone. The comma fold runs from left to right, so
    // the name moves on in step with the field.
    auto name = record.FieldNames().begin();
    std::apply([&](auto&... field) { (visit(*name++, field), ...); }, record.Fields());
}

namespace Detail {

template <class T>
concept Pointer = requires(T pointer) {
    *pointer;
    // Asking for reset() lets in std::optional and the smart pointers but keeps out raw pointers
    // and iterators.
    pointer.reset();
};
template <class T>
concept Map = requires {
    typename T::mapped_type;
};
// A std::map passes this test too, so Map has to be asked before List. Strings can insert as well
// and are ruled out by name, or they would be taken apart into characters.
template <class T>
concept List = requires(T list) {
    list.insert(list.end(), *list.begin());
}
&&!std::is_same_v<T, std::string>;

template <class T>
T ScalarFrom(const Value& value) {
    constexpr bool isStored =
        std::is_same_v<T, double> || std::is_same_v<T, Decimal> || std::is_same_v<T, DateTime>;
    // These kinds can sit in a Value as they are; handing them back directly spares them the trip
    // through text.
    if constexpr (isStored)
        if (const T* same = value.If<T>()) return *same;
    const std::string text = value.ToString();
    // The order matters: bool is an integral type as well and would otherwise be parsed as a
    // number.
    const auto read = [&] {
        if constexpr (std::is_same_v<T, bool>)
            return ParseBool(text);
        else if constexpr (std::is_enum_v<T>)
            return ParseEnum<T>(text);
        else if constexpr (std::is_integral_v<T>)
            return ParseInt64(text);
        else if constexpr (std::is_floating_point_v<T>)
            return ParseFloat(text);
        else
            return T::Parse(text);
    }();
    if (!read) throw CastError(Fmt("\"{0}\" does not fit", text));
    // Integers are parsed with 64 bits, so the range is checked before narrowing; 300 read into a
    // uint8_t would otherwise turn into 44.
    if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
        if (!std::in_range<T>(*read)) throw CastError(text + " is too large");
    return static_cast<T>(*read);
}

}  // namespace Detail

template <class T>
Value ToValue(const T& source) {
    if constexpr (Record<T>) {
        ValueMap map;
        VisitFields(source, [&](const std::string& name, const auto& field) { map[name] = ToValue(field); });
        return map;
    } else if constexpr (Detail::Pointer<T>) {
        // An empty pointer or optional is written as null, which ReadValue turns back into an
        // empty one.
        return source ? ToValue(*source) : Value();
    } else if constexpr (Detail::Map<T>) {
        ValueMap map;
        for (const auto& [key, content] : source) map[TextOf(key)] = ToValue(content);
        return map;
    } else if constexpr (Detail::List<T>) {
        ValueList list;
        for (const auto& element : source) list.push_back(ToValue(element));
        return list;
    } else {
        return Value(source);
    }
}

// Fills `target`. Members that the value lacks or that are null keep what they have, unknown ones are
// ignored; numbers, texts and names convert. Throws CastError, naming the member, where that is impossible.
template <class T>
void ReadValue(const Value& value, T& target) {
    // Comes before the null checks, so a field that is itself a Value takes over a null too.
    if constexpr (std::is_same_v<T, Value>) {
        target = value;
    } else if constexpr (Detail::Pointer<T>) {
        // Unlike the other kinds, a pointer or optional doesn't keep its content on null but is
        // emptied, and a missing member arrives here as null as well.
        target.reset();
        if (value.IsNull()) return;
        // The content starts out fresh, so nothing of the former one shines through. If reading it
        // throws, the target stays empty.
        std::remove_cvref_t<decltype(*target)> content{};
        ReadValue(value, content);
        // Smart pointers name an element_type and need an object on the heap; std::optional
        // doesn't and takes the content directly.
        if constexpr (requires { typename T::element_type; })
            target = T(new auto(std::move(content)));
        else
            target = std::move(content);
    } else if (value.IsNull()) {
        return;
    } else if constexpr (Record<T> || Detail::Map<T>) {
        const auto* map = value.If<ValueMap>();
        if (!map) throw CastError("expected an object");
        const auto read = [](const std::string& name, const Value& member, auto& field) {
            try {
                ReadValue(member, field);
            } catch (const CastError& error) {
                // Each level puts its name in front, so an error in Total inside Stage starts with
                // "Stage: Total: ". List elements add nothing.
                throw CastError(name + ": " + error.what());
            }
        };
        if constexpr (Record<T>) {
            // Goes by the record's fields, not the map's members: unknown members are never looked
            // at, and a missing one yields null.
            VisitFields(target,
                        [&](const std::string& name, auto& field) { read(name, value[name], field); });
        } else {
            // A map is replaced, not merged. If a member fails, those read before it remain in the
            // target.
            target.clear();
            for (const auto& [name, member] : *map)
                if constexpr (std::is_same_v<typename T::key_type, std::string>)
                    read(name, member, target[name]);
                else
                    read(name, member, target[Detail::ScalarFrom<typename T::key_type>(Value(name))]);
        }
    } else if constexpr (Detail::List<T>) {
        const auto* list = value.If<ValueList>();
        if (!list) throw CastError("expected a list");
        target.clear();
        for (const Value& element : *list) {
            // A null element leaves this default as it is and is still inserted, so the list keeps
            // its length.
            typename T::value_type content{};
            ReadValue(element, content);
            target.insert(target.end(), std::move(content));
        }
    } else if constexpr (std::is_same_v<T, std::string>) {
        target = value.ToString();
    } else {
        target = Detail::ScalarFrom<T>(value);
    }
}

}  // namespace Engine
