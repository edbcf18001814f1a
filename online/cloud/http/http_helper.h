#pragma once

#include <filesystem>
#include <string>

#include "engine/basics/named_enum.h"
#include "engine/basics/ordered_map.h"
#include "engine/basics/value.h"
#include "framework/core/result_entity.h"

namespace Pellam {

NAMED_ENUM(RequestMethod, Get, Put, Patch, Post, Delete)

// The game's web requests. Every call waits for its answer, so it belongs on a worker thread; a routine puts
// it into Background. None throws: a failure says what the server answered, or why there is no answer.
namespace HttpHelper {

using Headers = OrderedMap<std::string, std::string>;

// Entries that are no plain headers (ContentType, Host, Connection, Authorization, User-Agent, Referer) are
// taken out of `headers`. The time-out, in seconds, holds for the whole exchange.
ResultEntity Request(const std::string& url, const std::string& json, RequestMethod method, Headers& headers,
                     int timeOut);
ResultEntity Request(const std::string& url, const std::string& json, RequestMethod method, int timeOut);

// A form, in the order of its parameters and without any encoding: their texts must need none.
ResultEntity Post(const std::string& url, const ValueMap& parameters, const Headers& headers, int timeOut);

// Writes the answer to the file, which a failure leaves as it was.
ResultEntity DownLoadFile(const std::string& url, const std::string& json, RequestMethod method,
                          const std::filesystem::path& fname);

}  // namespace HttpHelper
}  // namespace Pellam
