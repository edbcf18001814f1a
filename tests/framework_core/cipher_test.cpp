/*
 * Pins down the exact output of the DES, MD5 and RSA helpers and of the file helper that builds on
 * them, so a change of format shows up here. Keys are read from environment variables, and a test
 * that sets one leaves it set for the rest of its process. Damaged input to the byte-level
 * decryption comes back unchanged, while an unusable key makes encryption throw.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/platform/atomic_file.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/security_helper.h"
#include "tests/framework_core/heard_console.h"
#include "tests/platform/temporary_folder.h"

using namespace Pellam;
using namespace Pellam::SecurityHelper;

TEST(Cipher, KeepsItsFormat) {
    // Padding is always added: the empty text still fills one block of 8 bytes, and a text of
    // exactly 8 bytes takes two, hence the longer result.
    for (const auto& [plain, enciphered] : {std::pair{"abc", "ZEulZ5v0VTk="},
                                            {"", "OcIh3bGi0zs="},
                                            {"12345678", "fFjDv4swa6cfpK0Yio/i4g=="},
                                            {"存档", "RBm/qD8ArFE="}}) {
        EXPECT_EQ(DesEncrypt(plain), enciphered);
        EXPECT_EQ(DesDecrypt(enciphered), plain);
    }
}

TEST(Cipher, DamagedInputComesBackWithAnErrorLine) {
    Log::LogLevel = LogType::Error;
    // The lengths 0 and 5 are no whole number of blocks. The last text is one full block but not
    // the result of an encryption. A new console per round makes each input write its own line.
    for (const std::string damaged : {"", "12345", "12345678"}) {
        HeardConsole console;
        EXPECT_EQ(DesDecryptBytes(damaged), damaged);
        EXPECT_TRUE(console.Holds("[ERROR][SecurityHelper] DES解密出错,"));
    }
    EXPECT_THROW(DesDecrypt("no base64!"), std::invalid_argument);
}

TEST(Cipher, NeverHandsOutPlainTextAsEnciphered) {
    // A DES key has eight bytes, so these five can't serve. Handing the input back, as decryption
    // does, would let a secret be stored in the clear.
    setenv("SOLITAIRE_CIPHER_KEY", "short", 1);
    EXPECT_THROW(DesEncrypt("secret"), std::runtime_error);
}

TEST(Cipher, DigestsAndPlaceholders) {
    EXPECT_EQ(MD5Encryption("abc"), "900150983CD24FB0D6963F7D28E17F72");
    // The same digest as above, written in Base64 instead of hexadecimal.
    EXPECT_EQ(MD5Encryption_old("abc"), "kAFQmDzST7DWlj99KOF/cg==");
    // Only the enciphered text inside Password(...) is replaced, and an empty pair of brackets
    // stays as it is.
    EXPECT_EQ(ParseStr("a=Password(ZEulZ5v0VTk=);b=Password();c=Password(RBm/qD8ArFE=)"),
              "a=abc;b=Password();c=存档");
}

TEST(Cipher, RsaPairsWorkTogether) {
    const auto [pair, publicKey] = ProductPrivateAndPublicKey();
    // D is the private exponent, which the public half must not carry.
    EXPECT_EQ(publicKey.find("<D>"), std::string::npos);
    setenv("SOLITAIRE_RSA_PUBLIC_KEY", publicKey.c_str(), 1);
    setenv("SOLITAIRE_RSA_PRIVATE_KEY", pair.c_str(), 1);
    const std::string enciphered = RsaEncryption("纸牌");
    // 172 Base64 characters hold 128 bytes, one block of a 1024-bit key. Padding takes at least 11
    // of them, so 117 bytes fit and the 118 below don't.
    EXPECT_EQ(enciphered.size(), 172u);
    EXPECT_EQ(RsaDecryption(enciphered), "纸牌");
    EXPECT_EQ(RsaDecryptionBytes("foreign"), "foreign");
    EXPECT_THROW(RsaEncryptionBytes(std::string(118, 'x')), std::runtime_error) << "too long";
    setenv("SOLITAIRE_RSA_PRIVATE_KEY", publicKey.c_str(), 1);
    EXPECT_ANY_THROW(RsaDecryption(enciphered)) << "the public half";
    for (const char* unusable : {"", "no key", "<RSAKeyValue><Modulus>AQAB</Modulus></RSAKeyValue>",
                                 "<Modulus></Modulus><Exponent></Exponent>"}) {
        setenv("SOLITAIRE_RSA_PUBLIC_KEY", unusable, 1);
        setenv("SOLITAIRE_RSA_PRIVATE_KEY", unusable, 1);
        EXPECT_ANY_THROW(RsaEncryption("secret")) << unusable;
        EXPECT_ANY_THROW(RsaDecryption(enciphered)) << unusable;
    }
}

TEST(Files, FormsBelongTogether) {
    const TemporaryFolder folder;
    const auto file = folder / "conf";
    EXPECT_EQ(FileHelper::ReadBinary(file), std::nullopt);

    FileHelper::SaveBinary(file, "{\"存\":1}", true);
    // The enciphered file holds bare DES blocks, not Base64.
    EXPECT_EQ(ReadWholeFile(file)->size() % 8, 0u);
    EXPECT_EQ(FileHelper::ReadBinary(file, true), "{\"存\":1}");
    FileHelper::SaveBinary(file, "", true);
    EXPECT_EQ(FileHelper::ReadBinary(file, true), "{\"存\":1}") << "an empty text keeps the old file";

    FileHelper::Save(file, "text", true);
    EXPECT_EQ(FileHelper::Read(file, true), "text");
    FileHelper::Save(file, "text");
    EXPECT_EQ(FileHelper::Read(file), "text");
    // Plain Save puts a UTF-8 byte order mark in front. Read drops it, and ReadBinary shows it.
    EXPECT_EQ(FileHelper::ReadBinary(file), "\xEF\xBB\xBFtext");
    // UTF-16, low byte first: the mark, an "a" and a surrogate pair for the emoji. The length is
    // given because the text contains zero bytes, and the literal is split so that "a" isn't read
    // as another hex digit of \xFE.
    FileHelper::SaveBytes(file, std::string("\xFF\xFE"
                                            "a\0\x3D\xD8\x00\xDE",
                                            8));
    EXPECT_EQ(FileHelper::Read(file), "a😀");
}
