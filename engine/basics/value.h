#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/basics/date_time.h"
#include "engine/basics/decimal.h"
#include "engine/basics/named_enum.h"
#include "engine/basics/numbers.h"
#include "engine/basics/ordered_map.h"

namespace Engine {

class Value;
using ValueList = std::vector<Value>;
using ValueMap = OrderedMap<std::string, Value>;

// One piece of data that is saved, sent or read from a file.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(std::same_as<bool> auto flag) : data(flag) {}
    template <std::integral T>
    requires(!std::same_as<T, bool>) Value(T number) {
        if (std::in_range<int>(number))
            data = static_cast<int>(number);
        else
            data = static_cast<int64_t>(number);
    }
    Value(double number) : data(number) {}
    Value(float number) : data(ParseFloat(ExactText(number)).value()) {}  // 0.1f stays 0.1
    Value(Decimal amount) : data(amount) {}
    Value(const char* text) : data(std::string(text)) {}
    Value(std::string_view text) : data(std::string(text)) {}
    Value(std::string text) : data(std::move(text)) {}
    Value(DateTime time) : data(time) {}
    Value(ValueList list) : data(std::move(list)) {}
    Value(ValueMap map) : data(std::move(map)) {}
    template <NamedEnum E>
    Value(E value) : data(EnumName(value)) {}
    template <class T>
    Value(const std::optional<T>& value) {
        if (value) *this = Value(*value);
    }
    template <class T>
    requires(!std::same_as<T, Value>) Value(const std::vector<T>& list)
        : data(ValueList(list.begin(), list.end())) {}

    // The content if it is of kind T (bool, int, int64_t, double, Decimal, std::string, DateTime, ValueList,
    // ValueMap), else null.
    template <class T>
    const T* If() const {
        return std::get_if<T>(&data);
    }
    template <class T>
    T* If() {
        return std::get_if<T>(&data);
    }
    bool IsNull() const { return data.index() == 0; }

    // Of a map's member, null when there is none.
    const Value& operator[](const std::string& key) const;

    // True, 12, 0.5, the text itself; nothing for null; lists and maps as JSON.
    std::string ToString() const;

    friend bool operator==(const Value&, const Value&) = default;

private:
    std::variant<std::monostate, bool, int, int64_t, double, Decimal, std::string, DateTime, ValueList,
                 ValueMap>
        data;
};

}  // namespace Engine
