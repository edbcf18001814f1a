/*
 * Enciphers and deciphers with single DES in CBC mode under the framework key, and makes MD5
 * digests in two spellings. The text forms wrap the byte forms in Base64, and both directions meet
 * in RunDes: padding is added before it and checked and cut off after it. Enciphering throws when
 * it fails, while a failed deciphering is logged and becomes an empty optional. ParseStr applies
 * the same deciphering to marked passages of a longer text.
 */
#define OPENSSL_SUPPRESS_DEPRECATED  // single DES is only left in the old calls

#include "framework/core/storage/security_helper.h"

#include <openssl/des.h>
#include <openssl/evp.h>

#include <cstdio>
#include <stdexcept>

#include "engine/basics/base64.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/reports/log.h"

namespace Pellam::SecurityHelper {

namespace {

constexpr auto LogTag = "SecurityHelper";
constexpr size_t BlockSize = 8;

std::string FrameworkKey() {
    const std::string key = ShippedSetting("cipher_key");
    return key.empty() ? "kpav_ru3" : key;
}

// Takes whole blocks of 8 bytes; both callers see to that. The key also serves as the first CBC
// block, so equal inputs give equal outputs. DES_ncbc_encrypt overwrites that block as it goes,
// hence the fresh copy in each call.
std::string RunDes(std::string_view input, int direction) {
    const std::string key = FrameworkKey();
    if (key.size() != BlockSize) throw std::runtime_error("the framework key must have 8 characters");
    DES_cblock block;
    std::copy(key.begin(), key.end(), block);
    DES_key_schedule schedule;
    DES_set_key_unchecked(&block, &schedule);

    std::string output(input.size(), '\0');
    DES_ncbc_encrypt(reinterpret_cast<const unsigned char*>(input.data()),
                     reinterpret_cast<unsigned char*>(output.data()), static_cast<long>(input.size()),
                     &schedule, &block, direction);
    return output;
}

std::string WithoutPadding(const std::string& text) {
    // Empty text gives length 0 and is refused, since even an empty plaintext is enciphered with a
    // full block of padding.
    const size_t length = text.empty() ? 0 : static_cast<unsigned char>(text.back());
    if (length < 1 || length > BlockSize || !text.ends_with(std::string(length, text.back())))
        throw std::runtime_error("wrong key or damaged data");
    return text.substr(0, text.size() - length);
}

std::string Digest(std::string_view text) {
    std::string digest(16, '\0');
    if (!EVP_Digest(text.data(), text.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr,
                    EVP_md5(), nullptr))
        throw std::runtime_error("MD5 is not available");
    return digest;
}

}  // namespace

std::string DesEncryptBytes(std::string_view bytes) {
    // From 1 to 8 bytes, each holding their count: 5 bytes get three of value 3, and 8 bytes get a
    // further block of value 8.
    const size_t padding = BlockSize - bytes.size() % BlockSize;
    return RunDes(std::string(bytes) + std::string(padding, static_cast<char>(padding)), DES_ENCRYPT);
}

std::string DesEncrypt(std::string_view plaintext) {
    return ToBase64(DesEncryptBytes(plaintext));
}

std::optional<std::string> TryDesDecryptBytes(std::string_view bytes) {
    // A framework key of the wrong length also ends here as an empty result, because RunDes throws
    // inside the try.
    try {
        if (bytes.size() % BlockSize != 0) throw std::runtime_error("incomplete block");
        return WithoutPadding(RunDes(bytes, DES_DECRYPT));
    } catch (const std::exception& error) {
        Log::Error(LogTag, "DES解密出错,{0}", error.what());
        return std::nullopt;
    }
}

std::string DesDecryptBytes(std::string_view bytes) {
    return TryDesDecryptBytes(bytes).value_or(std::string(bytes));
}

std::string DesDecrypt(std::string_view text) {
    // Decoding happens outside the try, so bad Base64 throws. Bytes that can't be deciphered come
    // back decoded, not as the Base64 text.
    return DesDecryptBytes(FromBase64(text));
}

std::string MD5Encryption(std::string_view plaintext) {
    std::string text;
    for (const char byte : Digest(plaintext)) {
        char digits[3];
        // Without the cast a negative char would be widened to FFFFFF.. and cut to "FF".
        std::snprintf(digits, sizeof digits, "%02X", static_cast<unsigned char>(byte));
        text += digits;
    }
    return text;
}

std::string MD5Encryption_old(std::string_view plaintext) {
    return ToBase64(Digest(plaintext));
}

std::string ParseStr(std::string_view content) {
    constexpr std::string_view opening = "Password(";
    std::string result;
    for (;;) {
        const auto start = content.find(opening);
        const auto end = start == content.npos ? content.npos : content.find(')', start);
        // An opening without a closing bracket is plain text, and so is the rest after the last
        // match.
        if (end == content.npos) return result.append(content);
        const auto secret = content.substr(start + opening.size(), end - start - opening.size());
        result += content.substr(0, start);
        // In "a=Password(X);b" start is 2 and end 12, so the secret is the one character at 11 and
        // ";b" remains for the next round. "Password()" is copied as it stands. Deciphered text
        // goes straight to the result and isn't searched again.
        result += secret.empty() ? std::string(content.substr(start, end + 1 - start)) : DesDecrypt(secret);
        content.remove_prefix(end + 1);
    }
}

}  // namespace Pellam::SecurityHelper
