/*
 * Looks up members of a map and writes content as text, with lists and maps handed to the JSON
 * writer.
 */
#include "engine/basics/value.h"

#include "engine/basics/fmt.h"
#include "engine/basics/json.h"

namespace Engine {

const Value& Value::operator[](const std::string& key) const {
    // Shared by all failed lookups, so value["a"]["b"] works without checks even where "a" is
    // missing or no map.
    static const Value null;
    const auto* map = If<ValueMap>();
    const auto found = map ? map->find(key) : ValueMap::const_iterator();
    return map && found != map->end() ? found->second : null;
}

std::string Value::ToString() const {
    return std::visit(
        [this](const auto& content) -> std::string {
            using T = std::decay_t<decltype(content)>;
            if constexpr (std::is_same_v<T, std::monostate>)
                return {};
            else if constexpr (std::is_same_v<T, ValueList> || std::is_same_v<T, ValueMap>)
                return WriteJson(*this);
            else
                return TextOf(content);
        },
        data);
}

}  // namespace Engine
