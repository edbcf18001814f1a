#pragma once

#include <string>
#include <string_view>

#include "engine/basics/json.h"
#include "engine/basics/record.h"
#include "framework/core/common.h"

// Records, lists and maps as JSON and back. A record says with RECORD(…) which of its fields take part.
namespace Pellam::JSon {

template <class T>
std::string Serialize(const T& obj) {
    return WriteJson(ToValue(obj));
}

// An empty text gives an empty T; malformed text throws JsonError, content of another kind CastError.
template <class T>
T Deserialize(std::string_view json) {
    T result{};
    if (!Trim(json).empty()) ReadValue(ParseJson(json), result);
    return result;
}

}  // namespace Pellam::JSon
