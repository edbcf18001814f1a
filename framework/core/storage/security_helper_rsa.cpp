/*
 * Enciphers, deciphers and makes RSA keys whose numbers are kept as Base64 elements of an XML
 * text. Each operation goes through Run, which reads the key anew from its shipped setting with
 * ReadKey and hands it to OpenSSL with PKCS#1 padding. A bad key throws, whereas a refused
 * operation gives an empty optional, which the caller turns into an exception when enciphering and
 * into the unchanged bytes when deciphering. Element and NumberIn are each other's inverse, so a
 * generated pair can be read back.
 */
#define OPENSSL_SUPPRESS_DEPRECATED

#include <openssl/rsa.h>

#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/basics/base64.h"
#include "engine/basics/guard.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/common.h"
#include "framework/core/storage/security_helper.h"

namespace Pellam::SecurityHelper {

namespace {

struct Freed {
    void operator()(RSA* key) const { RSA_free(key); }
    void operator()(BIGNUM* number) const { BN_free(number); }
};
using Key = std::unique_ptr<RSA, Freed>;
using Number = std::unique_ptr<BIGNUM, Freed>;

std::string Element(const char* name, const BIGNUM* number) {
    std::string bytes(BN_num_bytes(number), '\0');
    BN_bn2bin(number, reinterpret_cast<unsigned char*>(bytes.data()));
    return Fmt("<{0}>{1}</{0}>", name, ToBase64(bytes));
}

// The number of one element; null when the text has no such element.
Number NumberIn(const std::string& xml, const std::string& name) {
    // The brackets are part of the search, so "D" doesn't find "<DP>".
    const auto tag = xml.find("<" + name + ">");
    if (tag == std::string::npos) return nullptr;
    // The 2 stands for the brackets: in "<P>AQ==</P>" the value starts at 3 and ends before the
    // "<" at 7, which decodes to the number 1.
    const auto start = tag + name.size() + 2;
    const std::string bytes = FromBase64(xml.substr(start, xml.find('<', start) - start));
    return Number(BN_bin2bn(reinterpret_cast<const unsigned char*>(bytes.data()),
                            static_cast<int>(bytes.size()), nullptr));
}

// The key owns the numbers only if it takes them.
template <class Set, class... Numbers>
bool Give(Set* set, const Key& key, Numbers... numbers) {
    // On refusal the smart pointers still own the numbers and free them on return. After success
    // they must let go, or the key and they would both free the same number.
    if (!set(key.get(), numbers.get()...)) return false;
    (static_cast<void>(numbers.release()), ...);
    return true;
}

Key ReadKey(const std::string& xml) {
    Key key(RSA_new());
    // OpenSSL refuses a missing modulus or exponent but accepts a missing D, so a public key
    // passes too. The size test comes second because it needs the modulus, and it turns away one
    // that is zero.
    if (!Give(RSA_set0_key, key, NumberIn(xml, "Modulus"), NumberIn(xml, "Exponent"), NumberIn(xml, "D")) ||
        RSA_size(key.get()) == 0)
        throw std::invalid_argument("no RSA key");
    // The results are ignored on purpose: a public key has none of these parts, and a private one
    // works without them, only slower.
    Give(RSA_set0_factors, key, NumberIn(xml, "P"), NumberIn(xml, "Q"));
    Give(RSA_set0_crt_params, key, NumberIn(xml, "DP"), NumberIn(xml, "DQ"), NumberIn(xml, "InverseQ"));
    return key;
}

using Operation = int(int, const unsigned char*, unsigned char*, RSA*, int);

std::optional<std::string> Run(Operation* operation, const std::string& keySetting, std::string_view bytes) {
    const Key key = About(keySetting, [&] { return ReadKey(ShippedSetting(keySetting)); });
    // Tells a setting that holds the wrong half of a key from bytes that can't be deciphered,
    // which would merely come back unchanged.
    if (operation == RSA_private_decrypt && !RSA_get0_d(key.get()))
        throw std::invalid_argument(keySetting + ": only the public half of a key");
    // Room for the largest result. With 1024 bits that is 128 bytes; a deciphered text is at most
    // 117, because the padding takes 11, and is cut to its length below.
    std::string output(RSA_size(key.get()), '\0');
    const int length =
        operation(static_cast<int>(bytes.size()), reinterpret_cast<const unsigned char*>(bytes.data()),
                  reinterpret_cast<unsigned char*>(output.data()), key.get(), RSA_PKCS1_PADDING);
    // Only a negative length is a failure; 0 is an empty text.
    if (length < 0) return std::nullopt;
    return output.substr(0, length);
}

}  // namespace

std::string RsaEncryptionBytes(std::string_view bytes) {
    const auto enciphered = Run(RSA_public_encrypt, "rsa_public_key", bytes);
    // Reached, for example, when the text is longer than the key size less 11 bytes.
    if (!enciphered) throw std::runtime_error("RSA cannot encipher this text");
    return *enciphered;
}

std::string RsaEncryption(std::string_view plaintext) {
    return ToBase64(RsaEncryptionBytes(plaintext));
}

std::string RsaDecryptionBytes(std::string_view bytes) {
    return Run(RSA_private_decrypt, "rsa_private_key", bytes).value_or(std::string(bytes));
}

std::string RsaDecryption(std::string_view text) {
    // As with DES, what can't be deciphered comes back as decoded bytes rather than as the Base64
    // text.
    return RsaDecryptionBytes(FromBase64(text));
}

std::array<std::string, 2> ProductPrivateAndPublicKey() {
    const Key key(RSA_new());
    const Number exponent(BN_new());
    BN_set_word(exponent.get(), RSA_F4);
    if (!RSA_generate_key_ex(key.get(), 1024, exponent.get(), nullptr))
        throw std::runtime_error("no RSA key was made");

    const RSA* rsa = key.get();
    // The getters lend numbers that the key still owns, so they are written out while it lives.
    // The first text returned holds the private parts, the second only these two.
    const std::string open = Element("Modulus", RSA_get0_n(rsa)) + Element("Exponent", RSA_get0_e(rsa));
    const std::string secret = Element("P", RSA_get0_p(rsa)) + Element("Q", RSA_get0_q(rsa)) +
                               Element("DP", RSA_get0_dmp1(rsa)) + Element("DQ", RSA_get0_dmq1(rsa)) +
                               Element("InverseQ", RSA_get0_iqmp(rsa)) + Element("D", RSA_get0_d(rsa));
    const auto whole = [](const std::string& parts) { return Fmt("<RSAKeyValue>{0}</RSAKeyValue>", parts); };
    return {whole(open + secret), whole(open)};
}

}  // namespace Pellam::SecurityHelper
