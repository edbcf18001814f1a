#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

// The framework cipher, under which everything lies that the game keeps enciphered: DES in CBC mode with the
// framework key, the shipped setting "cipher_key", as key and first block. The forms for bytes give raw
// cipher bytes, those for texts Base64.
namespace Pellam::SecurityHelper {

// Throws when it cannot encipher: nothing may be stored in the clear by mistake.
std::string DesEncryptBytes(std::string_view bytes);
std::string DesEncrypt(std::string_view plaintext);

// Nothing, and an error line, when the bytes cannot be deciphered.
std::optional<std::string> TryDesDecryptBytes(std::string_view bytes);
// What cannot be deciphered is logged and comes back unchanged.
std::string DesDecryptBytes(std::string_view bytes);
// A text that is no Base64 throws std::invalid_argument.
std::string DesDecrypt(std::string_view text);

std::string MD5Encryption(std::string_view plaintext);      // hexadecimal digits
std::string MD5Encryption_old(std::string_view plaintext);  // Base64

// RSA under the shipped settings "rsa_public_key" and "rsa_private_key", which are XML texts. Without a
// usable key they throw, and so does what cannot be enciphered; what cannot be deciphered comes back
// unchanged.
std::string RsaEncryptionBytes(std::string_view bytes);
std::string RsaEncryption(std::string_view plaintext);
std::string RsaDecryptionBytes(std::string_view bytes);
std::string RsaDecryption(std::string_view text);

// A new pair as XML texts: the whole pair, and the public key alone.
std::array<std::string, 2> ProductPrivateAndPublicKey();

// Replaces every "Password(…)" by what its enciphered content says.
std::string ParseStr(std::string_view content);

}  // namespace Pellam::SecurityHelper
