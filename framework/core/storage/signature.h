#pragma once

#include <memory>
#include <string>
#include <string_view>

struct evp_pkey_st;

// Signatures with RSA and SHA-256, as service logins and shop receipts bear them. A public key is a text:
// Base64 of its DER form, 392 characters for 2048 bits.
namespace Pellam {

class SigningKey {
public:
    // Throw when the bytes hold no key, or the password is wrong.
    static SigningKey FromCertificate(std::string_view pkcs12, const std::string& password);
    static SigningKey FromText(std::string_view privateKey);  // Base64 of the DER form

    std::string Sign(std::string_view text) const;  // raw bytes

private:
    explicit SigningKey(evp_pkey_st* key);

    std::shared_ptr<evp_pkey_st> key;
};

// False also for a key that is none.
bool IsSigned(std::string_view text, std::string_view signature, std::string_view publicKey);

}  // namespace Pellam
