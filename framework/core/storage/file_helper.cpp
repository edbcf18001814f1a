/*
 * Reads and writes files with an optional cipher step. Reading goes through ReadBytes and writing
 * through SaveBytes, which hands over the whole content for an atomic write. The text pair puts a
 * UTF-8 mark in front and enciphers only what follows it, while the byte pairs encipher
 * everything, so a file must be read with the partner of the function that wrote it.
 */
#include "framework/core/storage/file_helper.h"

#include "engine/basics/utf8.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/open_url.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/security_helper.h"

namespace Pellam::FileHelper {

namespace {

constexpr auto LogTag = "FileHelper";
constexpr std::string_view Utf8Mark = "\xEF\xBB\xBF";

bool IsEmpty(const std::filesystem::path& fname, std::string_view content) {
    if (content.empty()) Log::Info(LogTag, "文件[{0}]内容为空", fname.string());
    return content.empty();
}

}  // namespace

std::optional<std::string> ReadBytes(const std::filesystem::path& fname, bool isEncrypt) {
    auto bytes = ReadWholeFile(fname);
    if (!bytes) Log::Info(LogTag, "文件[{0}]不存在", fname.string());
    return bytes && isEncrypt ? SecurityHelper::DesDecryptBytes(*bytes) : bytes;
}

std::optional<std::string> ReadBinary(const std::filesystem::path& fname, bool isEncrypt) {
    return ReadBytes(fname, isEncrypt);
}

std::optional<std::string> Read(const std::filesystem::path& fname, bool isEncrypt) {
    const auto bytes = ReadBytes(fname);
    if (!bytes) return std::nullopt;
    // The mark lies outside the cipher text, so it has to come off before deciphering.
    const std::string text = DecodeMarked(*bytes);
    return text.empty() || !isEncrypt ? text : SecurityHelper::DesDecrypt(text);
}

void Save(const std::filesystem::path& fname, std::string_view content, bool isEncrypt) {
    if (IsEmpty(fname, content)) return;
    SaveBytes(fname, std::string(Utf8Mark) +
                         (isEncrypt ? SecurityHelper::DesEncrypt(content) : std::string(content)));
}

void SaveBinary(const std::filesystem::path& fname, std::string_view content, bool isEncrypt) {
    if (!IsEmpty(fname, content)) SaveBytes(fname, content, isEncrypt);
}

void SaveBytes(const std::filesystem::path& fname, std::string_view bytes, bool isEncrypt) {
    WriteFileAtomically(fname, isEncrypt ? SecurityHelper::DesEncryptBytes(bytes) : std::string(bytes));
}

// The limit applies to the encoded name: 67 bytes that each turn into three characters make 201,
// and the digest is used instead. A leading dot is replaced too, so ".a" becomes "%2Ea".
std::string SafeFileName(std::string_view id) {
    const std::string name = PercentEncode(id);
    if (name.size() > 200) return SecurityHelper::MD5Encryption(id);
    return name.starts_with('.') ? "%2E" + name.substr(1) : name;
}

}  // namespace Pellam::FileHelper
