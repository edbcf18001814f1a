/*
 * Builds the rows of the game's log, one kind for events and one for exceptions, and leaves
 * sending them to the caller. Both take the player's progress from UserInfo at the moment of
 * building and share the helpers for time, device and place. The order matters at the end:
 * Extension gathers the parameters that have no column yet, so it must run when the others are
 * filled.
 */
#include "online/cloud/telemetry/analytics_rows.h"

#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/widgets/fps_script.h"
#include "game/data/player/user_info.h"

namespace Game::AnalyticsRows {

namespace {

constexpr size_t LongestException = 1024;

Value OrNull(const std::string& text) {
    // An empty text becomes a null value, so that the row tells unknown from known.
    return text.empty() ? Value() : Value(text);
}

// Never half a character.
std::string Beginning(const std::string& text, size_t bytes) {
    // The loop below steps back over UTF-8 continuation bytes. Cutting "ab" and a character of
    // three bytes at 4 moves back to 2, where that character begins, and leaves "ab".
    if (text.size() <= bytes) return text;
    while (bytes > 0 && (static_cast<unsigned char>(text[bytes]) & 0xC0) == 0x80) --bytes;
    return text.substr(0, bytes);
}

void AddTime(ValueMap& row, DateTime time) {
    row["EventTimeStamp"] = ExtensionHelper::GetTimeStamp(time, false);
    row["EventTime"] = ExtensionHelper::ToDatetimeStr(time);
}

void AddDevice(ValueMap& row) {
    const auto& device = GameContext::EnvironmentInfo;
    row["DeviceType"] = device.DeviceType;
    row["DeviceId"] = device.DeviceId;
    row["DeviceName"] = device.DeviceName;
    row["Language"] = device.Language;
    row["OS"] = device.OS;
    row["CountryCode"] = UserInfo::Instance().CountryCode;
    row["IP"] = OrNull(GameContext::IP);
    row["MacAddress"] = OrNull(GameContext::MacAddress);
    row["Version"] = GameContext::AppVersion;
    row["FPS"] = FPSScript::Exists() ? FPSScript::Instance()->FPS : 0.f;
}

void AddPlace(ValueMap& row, const Value& module, int serialNo) {
    row["Module"] = module;
    row["CurrentPage"] = ScreenManager::Instance().CurrentScreenId();
    row["SerialNo"] = serialNo;
}

// The parameters that have no column of their own.
std::string Extension(const ValueMap& row, const ValueMap& parameters) {
    // Gives "name:value" pairs with commas between them. If the row has "Level" and the parameters
    // are Level 3 and From "shop", the result is "From:shop".
    std::string text;
    for (const auto& [name, value] : parameters)
        if (!row.contains(name)) text += (text.empty() ? "" : ",") + name + ":" + value.ToString();
    return text;
}

}  // namespace

ValueMap OfEvent(const EventEntity& entity, int serialNo) {
    const UserInfo& user = UserInfo::Instance();
    ValueMap row;
    AddTime(row, entity.Time);
    // The user and the time come from the event, while coins, level and score are those of now.
    row["UserId"] = entity.UserId;
    row["FacebookId"] = user.FacebookId;
    row["EventCategory"] = entity.EventCategory;
    row["SubCategory"] = entity.SubCategory;
    row["ThirdCategory"] = entity.ThirdCategory;
    row["Coins"] = user.Coins();
    row["Level"] = user.Level();
    row["Score"] = user.Score();
    row["Diamond"] = user.Gems();
    row["Remark"] = entity.Remark;
    AddDevice(row);
    AddPlace(row, entity.Module, serialNo);
    // An event without parameters gets no such column, whereas OfException always sets it, even to
    // an empty text.
    if (!entity.Parameters().empty()) row["Extension"] = Extension(row, entity.Parameters());
    return row;
}

ValueMap OfException(const std::string& title, const std::string& exception, const ValueMap& parameters,
                     int serialNo) {
    const UserInfo& user = UserInfo::Instance();
    ValueMap row;
    AddTime(row, GameContext::UtcNow());
    row["UserId"] = user.UserId;
    row["FacebookId"] = user.FacebookId;
    row["EventCategory"] = EventCategory::Exception;
    row["Coins"] = user.Coins();
    row["Level"] = user.Level();
    row["Score"] = user.Score();
    // Only the exception's text is limited, to 1024 bytes; the title is added in full.
    row["Remark"] = title + "," + Beginning(exception, LongestException);
    AddDevice(row);
    // A module among the parameters fills its own column and so stays out of the extension;
    // without one the column is null.
    const auto module = parameters.find("Module");
    AddPlace(row, module == parameters.end() ? Value() : module->second, serialNo);
    row["Extension"] = Extension(row, parameters);
    return row;
}

}  // namespace Game::AnalyticsRows
