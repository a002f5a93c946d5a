#include "diagnostics/logging/string_cipher.h"

#include <gtest/gtest.h>

#include <QtCore/QByteArray>

using diagnostics::StringCipher;

TEST(StringCipher, IsReadByWhoeverKnowsThePassPhrase) {
  for (const std::string& text :
       {std::string(), std::string("¡Olé!"), std::string(32, 'x'), std::string(100'000, 'y')}) {
    const auto cipher = StringCipher::Encrypt(text, "secret");
    EXPECT_EQ(StringCipher::Decrypt(cipher, "secret").Data, text);
    EXPECT_NE(StringCipher::Encrypt(text, "secret"), cipher);
    const auto guessed = StringCipher::Decrypt(cipher, "Secret");  // the end may look right by chance, one time in 256
    EXPECT_TRUE(!guessed || guessed.Data != text);
  }
  EXPECT_EQ(QByteArray::fromBase64(QByteArray::fromStdString(StringCipher::Encrypt("", "secret"))).size(), 96);
  for (const char* nonsense : {"", "no base64!", "AAAA"}) EXPECT_FALSE(StringCipher::Decrypt(nonsense, "secret"));
}

// Made by another program: what support reads with must fit.
TEST(StringCipher, ReadsWhatOthersWrite) {
  EXPECT_EQ(StringCipher::Decrypt("AAECAwQFBgcICQoLDA0ODxAREhMUFRYXGBkaGxwdHh8gISIjJCUmJygpKissLS4vMDEyMzQ1Njc4OTo7PD0+"
                                  "P2oUMumVaFazmdR1qLKPyVhiogi5yEWpxRcm98HKZXU2",
                                  "0123456789abcdef")
                .Data,
            "Veltra");
}
