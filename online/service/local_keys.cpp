#include "online/service/local_keys.h"

#include <stdexcept>

#include "engine/basics/base64.h"
#include "engine/basics/json.h"
#include "engine/platform/paths.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/signature.h"

namespace Cloud {

const Engine::Value& LocalKeys() {
    static const Engine::Value keys = [] {
        const auto file = Engine::Paths::Resources() / "certificates/keys";
        const auto text = Pellam::FileHelper::ReadBinary(file, true);
        if (!text) throw std::runtime_error(file.string() + " is missing");
        return Engine::ParseJson(*text);
    }();
    return keys;
}

std::string SignReceipt(std::string_view receipt) {
    const auto key = Pellam::SigningKey::FromText(LocalKeys()["billing_private"].ToString());
    return Engine::ToBase64(key.Sign(receipt));
}

}  // namespace Cloud
