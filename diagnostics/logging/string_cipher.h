#pragma once
#include <string>

#include "engine/result.h"

namespace diagnostics {

// Enciphers a text with a pass phrase, for whoever knows it too. Base64 of salt, vector and content; each time another.
class StringCipher {
 public:
  static std::string Encrypt(const std::string& plainText, const std::string& passPhrase);
  // Fails if the text is none of these, or was made with another pass phrase.
  static engine::Result<std::string> Decrypt(const std::string& cipherText, const std::string& passPhrase);

 private:
  static std::string Generate256BitsOfRandomEntropy();
};

}  // namespace diagnostics
