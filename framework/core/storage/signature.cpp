/*
 * Signs texts with a private key and checks signatures against a public one, both with SHA-256
 * through OpenSSL's EVP calls. The two factories read different forms of a key but end in the same
 * constructor, which refuses null, so reading errors need no check of their own. IsSigned stands
 * apart from the class and answers false where signing would throw.
 */
#include "framework/core/storage/signature.h"

#include <openssl/evp.h>
#include <openssl/pkcs12.h>
#include <openssl/x509.h>

#include <stdexcept>

#include "engine/basics/base64.h"

namespace Pellam {

namespace {

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

using Digest = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

}  // namespace

// Takes ownership of the key; copies of a SigningKey share it, and the last one frees it.
SigningKey::SigningKey(evp_pkey_st* key) : key(key, EVP_PKEY_free) {
    if (!key) throw std::runtime_error("no private key, or a wrong password");
}

SigningKey SigningKey::FromCertificate(std::string_view pkcs12, const std::string& password) {
    // OpenSSL moves this pointer past what it has read, so it gets a copy and not the caller's.
    const unsigned char* start = Bytes(pkcs12);
    const std::unique_ptr<PKCS12, decltype(&PKCS12_free)> file(
        d2i_PKCS12(nullptr, &start, static_cast<long>(pkcs12.size())), PKCS12_free);
    EVP_PKEY* key = nullptr;
    X509* certificate = nullptr;
    // An unreadable file or a wrong password leaves the key null, and the constructor throws for
    // both. The certificate comes out as a second object of our own and must be freed even though
    // only the key is wanted.
    if (file) PKCS12_parse(file.get(), password.c_str(), &key, &certificate, nullptr);
    X509_free(certificate);
    return SigningKey(key);
}

SigningKey SigningKey::FromText(std::string_view privateKey) {
    const std::string der = Engine::FromBase64(privateKey);
    const unsigned char* start = Bytes(der);
    return SigningKey(d2i_AutoPrivateKey(nullptr, &start, static_cast<long>(der.size())));
}

std::string SigningKey::Sign(std::string_view text) const {
    const Digest digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // First the largest possible size, then the one EVP_DigestSign really wrote. With RSA they
    // agree, at 256 bytes for 2048 bits.
    size_t size = static_cast<size_t>(EVP_PKEY_get_size(key.get()));
    std::string signature(size, '\0');
    if (EVP_DigestSignInit(digest.get(), nullptr, EVP_sha256(), nullptr, key.get()) != 1 ||
        EVP_DigestSign(digest.get(), reinterpret_cast<unsigned char*>(signature.data()), &size, Bytes(text),
                       text.size()) != 1)
        throw std::runtime_error("the key cannot sign");
    signature.resize(size);
    return signature;
}

bool IsSigned(std::string_view text, std::string_view signature, std::string_view publicKey) {
    std::string der;
    try {
        der = Engine::FromBase64(publicKey);
    } catch (const std::invalid_argument&) {
        return false;
    }
    const unsigned char* start = Bytes(der);
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        d2i_PUBKEY(nullptr, &start, static_cast<long>(der.size())), EVP_PKEY_free);
    const Digest digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // The key is tested first because the later calls need it. Other kinds of key are turned away,
    // even if their signature would fit. The comparison with 1 matters: EVP_DigestVerify gives 0
    // for a wrong signature but may give a negative number for an error, which would count as
    // true.
    return key && EVP_PKEY_is_a(key.get(), "RSA") &&
           EVP_DigestVerifyInit(digest.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
           EVP_DigestVerify(digest.get(), Bytes(signature), signature.size(), Bytes(text), text.size()) == 1;
}

}  // namespace Pellam
