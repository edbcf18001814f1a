/*
 * Makes, checks and reads the keys of the local service: two key pairs inside password-protected
 * certificates, a third for receipts, and two random texts. Everything but the certificates lies
 * in one JSON file named "keys", whose presence decides whether a folder counts as having keys.
 * KeysIn tests what it finds by signing and verifying, and makes a whole new set when anything
 * fails. SignReceipt only reads, so the keys have to exist before it is called.
 */
#include "online/service/local_keys.h"

#include <openssl/evp.h>
#include <openssl/pkcs12.h>
#include <openssl/rand.h>
#include <openssl/x509.h>

#include <future>
#include <memory>
#include <stdexcept>

#include "engine/basics/base64.h"
#include "engine/basics/console.h"
#include "engine/basics/json.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/signature.h"

namespace Cloud {

using namespace Engine;
using namespace Pellam::FileHelper;
using Pellam::SigningKey, Pellam::IsSigned;

namespace {

using KeyPair = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

// OpenSSL reports failure by its results; this turns them into an exception, so that no half-made
// key is used.
void Check(bool good) {
    if (!good) throw std::runtime_error("OpenSSL cannot make keys");
}

KeyPair NewKeyPair() {
    KeyPair pair(EVP_RSA_gen(2048), EVP_PKEY_free);
    Check(pair != nullptr);
    return pair;
}

std::string RandomLetters(int length) {
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";
    std::string text;
    while (static_cast<int>(text.size()) < length) {
        unsigned char byte = 0;
        Check(RAND_bytes(&byte, 1) == 1);
        // There are 57 letters, so bytes from 228 on are thrown away and drawn again. Taking them
        // too would give the first 28 letters five byte values each and the others four.
        if (byte < 4 * letters.size()) text += letters[byte % letters.size()];
    }
    return text;
}

// Base64 of what OpenSSL writes as DER.
template <class Object>
std::string DerText(int (*write)(Object*, unsigned char**), Object* object) {
    // The first call only tells the length. The second writes and moves the pointer it is given,
    // which is why `start` is a variable of its own.
    std::string der(static_cast<size_t>(write(object, nullptr)), '\0');
    auto* start = reinterpret_cast<unsigned char*>(der.data());
    Check(write(object, &start) > 0);
    return ToBase64(der);
}

std::string PublicText(EVP_PKEY* key) {
    return DerText<const EVP_PKEY>(i2d_PUBKEY, key);
}

// A certificate that names only itself, valid for a hundred years.
std::string NewCertificate(EVP_PKEY* key, const std::string& password) {
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509_NAME* name = X509_get_subject_name(certificate.get());
    // The name belongs to the certificate, so adding to it changes the subject in place. Signing
    // has to come last, because the signature covers all that is set before it.
    Check(X509_set_version(certificate.get(), X509_VERSION_3) &&
          ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1) &&
          X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0) &&
          X509_time_adj_ex(X509_getm_notAfter(certificate.get()), 36500, 0, nullptr) &&
          X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                     reinterpret_cast<const unsigned char*>("local service"), -1, -1, 0) &&
          X509_set_issuer_name(certificate.get(), name) && X509_set_pubkey(certificate.get(), key) &&
          X509_sign(certificate.get(), key, EVP_sha256()));
    const std::unique_ptr<PKCS12, decltype(&PKCS12_free)> file(
        PKCS12_create(password.c_str(), "service", key, certificate.get(), nullptr, 0, 0, 0, 0, 0),
        PKCS12_free);
    Check(file != nullptr);
    // DerText gives Base64, but the file holds the plain bytes.
    return FromBase64(DerText<const PKCS12>(i2d_PKCS12, file.get()));
}

Value MakeKeys(const std::filesystem::path& folder) {
    MakePrivateFolder(folder);
    // Side by side, since the player waits for them at his first start.
    auto database = std::async(std::launch::async, NewKeyPair),
         analytics = std::async(std::launch::async, NewKeyPair);
    // This pair is made on the calling thread while the other two are in work. Their get() below
    // waits for them and throws here whatever failed there.
    const KeyPair billing = NewKeyPair();
    const std::string password = RandomLetters(10);
    ValueMap keys{{"certificate_password", password},
                  {"api_key", RandomLetters(39)},
                  {"billing_public", PublicText(billing.get())},
                  {"billing_private", DerText<const EVP_PKEY>(i2d_PrivateKey, billing.get())}};
    for (const auto& [account, coming] : {std::pair("fbi", &database), {"gci", &analytics}}) {
        const KeyPair pair = coming->get();
        SaveBytes(folder / (std::string(account) + ".p12"), NewCertificate(pair.get(), password), true);
        keys[std::string(account) + "_public"] = PublicText(pair.get());
    }
    // Written last: if making the first keys breaks off earlier, there is no "keys" file, and the
    // next KeysIn starts afresh instead of trusting half a set.
    SaveBinary(folder / "keys", WriteJson(keys), true);
    return keys;
}

Value ReadKeys(const std::filesystem::path& folder) {
    const auto text = ReadBinary(folder / "keys", true);
    if (!text) throw std::runtime_error("there are no keys");
    return ParseJson(*text);
}

// Each private part has to go with its public one.
void CheckPairs(const Value& keys, const std::filesystem::path& folder) {
    // Signs a short text with the private part and verifies it with the public one, which fails
    // when files from two different sets have been mixed.
    const auto check = [&keys](const SigningKey& key, const std::string& publicName) {
        if (!IsSigned("test", key.Sign("test"), keys[publicName].ToString()))
            throw std::runtime_error(publicName + " is another key's");
    };
    const std::string password = keys["certificate_password"].ToString();
    for (const std::string account : {"fbi", "gci"}) {
        const auto certificate = ReadBytes(folder / (account + ".p12"), true);
        check(SigningKey::FromCertificate(certificate.value_or(""), password), account + "_public");
    }
    check(SigningKey::FromText(keys["billing_private"].ToString()), "billing_public");
}

}  // namespace

// Nothing that is kept depends on them, so new ones serve as well as damaged ones did.
Value KeysIn(const std::filesystem::path& folder) {
    if (!exists(folder / "keys")) return MakeKeys(folder);
    // A missing certificate, unreadable JSON or a pair that doesn't match all end in the same way:
    // a warning, and then every key and the password are replaced together.
    try {
        const Value keys = ReadKeys(folder);
        CheckPairs(keys, folder);
        return keys;
    } catch (const std::exception& error) {
        Console::Warning(folder.string() + ": " + error.what());
        return MakeKeys(folder);
    }
}

// The keys are read at each call, so a receipt is signed with the set that is in the folder now.
std::string SignReceipt(std::string_view receipt) {
    const Value keys = ReadKeys(ShippedSetting("certificate_folder"));
    return ToBase64(SigningKey::FromText(keys["billing_private"].ToString()).Sign(receipt));
}

}  // namespace Cloud
