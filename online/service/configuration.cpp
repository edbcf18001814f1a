/*
 * Reads the JSON files that come with the service and flattens a chosen configuration into texts,
 * with package days turned into dates.
 */
#include "online/service/configuration.h"

#include <stdexcept>

#include "engine/basics/json.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"

namespace Cloud {

using namespace Engine;

Value ReadServiceData(const std::string& name) {
    const auto file = Paths::Resources() / "service" / (name + ".json");
    const auto text = ReadWholeFile(file);
    if (!text) throw std::runtime_error(file.string() + " is missing");
    return ParseJson(*text);
}

ValueMap ReadConfiguration(const std::filesystem::path& folder, DateTime now) {
    // The file's whole content is the name; without it "gradual" is read.
    Value configuration = ReadServiceData(ReadWholeFile(folder / "configuration").value_or("gradual"));
    ValueMap texts;
    for (auto& [key, value] : *configuration.If<ValueMap>()) {
        // Any list at the top counts as packages, so its elements must be objects with whole
        // numbers in both fields.
        if (auto* packages = value.If<ValueList>())
            for (Value& package : *packages)
                for (const char* time : {"BeginTime", "EndTime"}) {
                    Value& days = (*package.If<ValueMap>())[time];
                    // On the 10th at 15:00, 3 becomes the 13th at 00:00:00.
                    days = now.Date().AddDays(*days.If<int>()).ToString("yyyy-MM-dd HH:mm:ss");
                }
        // Texts stay as they are, for WriteJson would put them in quotes.
        texts[key] = value.If<std::string>() ? value : Value(WriteJson(value));
    }
    return texts;
}

}  // namespace Cloud
