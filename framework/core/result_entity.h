#pragma once

#include <optional>
#include <string>

#include "framework/core/common.h"

namespace Pellam {

// The codes of failed calls that have a fixed meaning.
namespace ErrorCode {

inline constexpr const char* UnInitial = "0";       // billing is not set up
inline constexpr const char* Cancel = "-1005";      // the player cancelled the purchase
inline constexpr const char* Unauthorized = "401";  // a service doesn't know the token, or not any more

}  // namespace ErrorCode

NAMED_ENUM(LoadingStatus, Initial, Loading, LoadCompleted, Error)

// How a call to a service ended.
struct ResultEntity {
    bool Success = true;
    std::optional<std::string> ErrorCode;
    std::optional<std::string> ErrorMsg;
    Value Data;  // an answer's text, a bought product's id
    std::string Remark;

    ResultEntity& SetValue(bool success, std::optional<std::string> errorMsg,
                           std::optional<std::string> errorCode) {
        Success = success;
        ErrorMsg = std::move(errorMsg);
        ErrorCode = std::move(errorCode);
        return *this;
    }

    std::string ToString() const {
        return Fmt("Success:{0},ErrorMsg:{1},ErrorCode:{2},Remark:{3},Data:{4}", Success, ErrorMsg, ErrorCode,
                   Remark, Data);
    }
};

}  // namespace Pellam
