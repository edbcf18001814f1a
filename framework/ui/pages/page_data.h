#pragma once

#include <any>
#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>

namespace Pellam {

class PageData;

// Whoever opens a popup is told how it ended, and handed the record it closed with.
using PopupClosed = std::function<void(bool cancelled, const PageData& outData)>;

template <class T>
concept PageRecord = std::is_class_v<T> && !std::is_constructible_v<PopupClosed, T>;

template <class T>
constexpr bool IsOptional = false;
template <class T>
constexpr bool IsOptional<std::optional<T>> = true;

// What a page is opened with, or hands back when it closes: one record, or nothing.
class PageData {
public:
    PageData() = default;
    template <PageRecord Record>
    PageData(Record record) : record(std::move(record)) {}

    // Whether As<T> answers. An optional record may also be missing, never be another.
    template <class T>
    bool Holds() const {
        if constexpr (IsOptional<T>)
            return !record.has_value() || Holds<typename T::value_type>();
        else
            return record.type() == typeid(T);
    }
    template <class T>
    T As() const {
        if (!Holds<T>()) Refuse(typeid(T));
        if constexpr (!IsOptional<T>)
            return *std::any_cast<T>(&record);
        else if (const auto* found = std::any_cast<typename T::value_type>(&record))
            return *found;
        else
            return std::nullopt;
    }
    std::string TypeName() const;

private:
    [[noreturn]] void Refuse(const std::type_info& wanted) const;

    std::any record;
};

}  // namespace Pellam
