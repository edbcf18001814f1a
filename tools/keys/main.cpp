/*
 * Makes fresh keys for the local service and writes them into one folder. MakeKeys gives each of
 * two accounts an RSA key, stored with its certificate in a .p12 file, and collects the public
 * halves, the password, an API key and the billing pair in the file "keys". Every run draws new
 * random values, so files from different runs do not belong together. Check turns an OpenSSL
 * failure into an exception, which main reports.
 */
#include <openssl/evp.h>
#include <openssl/pkcs12.h>
#include <openssl/rand.h>
#include <openssl/x509.h>

#include <filesystem>
#include <iostream>
#include <memory>
#include <stdexcept>

#include "engine/basics/base64.h"
#include "framework/core/json.h"
#include "framework/core/storage/file_helper.h"

using namespace Pellam;

namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

void Check(bool good) {
    if (!good) throw std::runtime_error("OpenSSL cannot make keys");
}

Key NewKey() {
    Key key(EVP_RSA_gen(2048), EVP_PKEY_free);
    Check(key != nullptr);
    return key;
}

// The alphabet leaves out I, O, l, 0 and 1, which are easily mistaken for each other.
std::string RandomText(int length) {
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";
    std::string text;
    while (static_cast<int>(text.size()) < length) {
        unsigned char byte = 0;
        Check(RAND_bytes(&byte, 1) == 1);
        // There are 57 letters, so bytes from 228 on are thrown away and drawn again. Without this
        // the first 28 letters would come up more often, as 256 is no multiple of 57.
        if (byte < 4 * letters.size()) text += letters[byte % letters.size()];
    }
    return text;
}

// Base64 of what OpenSSL writes as DER.
template <class Object>
std::string Text(int (*write)(Object*, unsigned char**), Object* object) {
    // With a null target OpenSSL only tells the length, which sizes the buffer for the second
    // call.
    std::string der(static_cast<size_t>(write(object, nullptr)), '\0');
    // The writer moves the pointer it is given past the end of its output, so it gets this copy.
    auto* start = reinterpret_cast<unsigned char*>(der.data());
    Check(write(object, &start) > 0);
    return ToBase64(der);
}

std::string PublicText(EVP_PKEY* key) {
    return Text<const EVP_PKEY>(i2d_PUBKEY, key);
}

// A certificate that names only itself, valid for a hundred years.
std::string Certificate(EVP_PKEY* key, const std::string& password) {
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    // The name still belongs to the certificate: the entry added below changes its subject in
    // place, and it must not be freed here.
    X509_NAME* name = X509_get_subject_name(certificate.get());
    // The order matters: the finished subject is copied as issuer, which makes the certificate
    // self-signed, and the signature comes last because it covers all fields set before it.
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
    // Text answers Base64, but a .p12 file holds plain DER, so it is decoded again.
    return FromBase64(Text<const PKCS12>(i2d_PKCS12, file.get()));
}

void MakeKeys(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    // One password protects both .p12 files, and readers find it in "keys" as
    // certificate_password.
    const std::string password = RandomText(10);
    ValueMap keys{{"certificate_password", password}, {"api_key", RandomText(39)}};
    for (const std::string account : {"fbi", "gci"}) {
        const Key key = NewKey();
        FileHelper::SaveBytes(folder / (account + ".p12"), Certificate(key.get(), password), true);
        keys[account + "_public"] = PublicText(key.get());
    }
    // Billing gets no certificate; its private key is stored as unencrypted Base64 in "keys", so
    // that file has to be kept secret.
    const Key billing = NewKey();
    keys["billing_public"] = PublicText(billing.get());
    keys["billing_private"] = Text<const EVP_PKEY>(i2d_PrivateKey, billing.get());
    FileHelper::SaveBinary(folder / "keys", WriteJson(keys), true);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "keys FOLDER   makes the keys and certificates of the local service\n";
        return 2;
    }
    try {
        MakeKeys(arguments[1]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
