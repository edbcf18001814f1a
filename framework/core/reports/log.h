#pragma once

#include <atomic>
#include <string>
#include <string_view>

#include "framework/core/common.h"

namespace Pellam {

// How much is logged. Any number is a level: the settings popup doubles it with every hidden tap.
class LogType {
public:
    int Level = 0;

    constexpr LogType() = default;
    constexpr explicit LogType(int level) : Level(level) {}
    static const LogType None, Error, Warning, Info, Debug;

    friend constexpr bool operator>=(LogType a, LogType b) { return a.Level >= b.Level; }
    friend constexpr bool operator<=(LogType a, LogType b) { return a.Level <= b.Level; }
    std::string ToString() const;
};

inline constexpr LogType LogType::None{0};
inline constexpr LogType LogType::Error{2};
inline constexpr LogType LogType::Warning{4};
inline constexpr LogType LogType::Info{8};
inline constexpr LogType LogType::Debug{16};

// The tagged log: Log::Info("TaskManager", "{0} tasks", count). With no values after it, the message is
// written as it stands. Nothing is formatted unless the level lets it through.
class Log {
public:
    inline static std::atomic<LogType> LogLevel = LogType::None;

    template <class... T>
    static void Error(std::string_view tag, std::string_view message, const T&... values) {
        WriteFrom(LogType::Error, tag, message, values...);
    }
    template <class... T>
    static void Warn(std::string_view tag, std::string_view message, const T&... values) {
        WriteFrom(LogType::Warning, tag, message, values...);
    }
    template <class... T>
    static void Info(std::string_view tag, std::string_view message, const T&... values) {
        WriteFrom(LogType::Info, tag, message, values...);
    }
    template <class... T>
    static void Debug(std::string_view tag, std::string_view message, const T&... values) {
        WriteFrom(LogType::Debug, tag, message, values...);
    }

private:
    template <class... T>
    static void WriteFrom(LogType kind, std::string_view tag, std::string_view message, const T&... values) {
        if (!(LogLevel.load() >= kind)) return;
        if constexpr (sizeof...(values) == 0)
            Write(kind, tag, message);
        else
            Write(kind, tag, Fmt(message, values...));
    }
    static void Write(LogType kind, std::string_view tag, std::string_view message);
};

}  // namespace Pellam
