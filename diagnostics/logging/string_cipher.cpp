#include "diagnostics/logging/string_cipher.h"

#include <mcrypt.h>

#include <QtCore/QRandomGenerator>
#include <QtNetwork/QPasswordDigestor>
#include <array>

namespace diagnostics {
namespace {

constexpr size_t Keysize = 256 / 8;  // of key, salt, vector and blocks alike
constexpr int DerivationIterations = 1000;

// Rijndael with blocks of 256 bits, which is not AES.
bool Run(bool encrypts, std::string& bytes, const std::string& passPhrase, const std::string& salt,
         std::string vector) {
  auto key = QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha1, QByteArray::fromStdString(passPhrase),
                                                QByteArray::fromStdString(salt), DerivationIterations, Keysize);
  char name[] = "rijndael-256", mode[] = "cbc";
  MCRYPT cipher = mcrypt_module_open(name, nullptr, mode, nullptr);
  if (cipher == MCRYPT_FAILED) return false;
  bool isDone = mcrypt_generic_init(cipher, key.data(), int(key.size()), vector.data()) >= 0;
  if (isDone) {
    const auto run = encrypts ? mcrypt_generic : mdecrypt_generic;
    isDone = run(cipher, bytes.data(), int(bytes.size())) == 0;
    mcrypt_generic_deinit(cipher);
  }
  mcrypt_module_close(cipher);
  return isDone;
}

}  // namespace

std::string StringCipher::Generate256BitsOfRandomEntropy() {
  std::array<quint32, Keysize / sizeof(quint32)> random;
  QRandomGenerator::system()->fillRange(random.data(), qsizetype(random.size()));
  return {reinterpret_cast<const char*>(random.data()), Keysize};
}

std::string StringCipher::Encrypt(const std::string& plainText, const std::string& passPhrase) {
  const std::string salt = Generate256BitsOfRandomEntropy(), vector = Generate256BitsOfRandomEntropy();
  const size_t padding = Keysize - plainText.size() % Keysize;
  std::string bytes = plainText + std::string(padding, char(padding));
  if (!Run(true, bytes, passPhrase, salt, vector)) return {};
  return QByteArray::fromStdString(salt + vector + bytes).toBase64().toStdString();
}

engine::Result<std::string> StringCipher::Decrypt(const std::string& cipherText, const std::string& passPhrase) {
  using Plain = engine::Result<std::string>;
  const auto failed = Plain::Failure(engine::Status::DataLoss, "DataLoss: not enciphered with this pass phrase");
  const auto decoded =
      QByteArray::fromBase64Encoding(QByteArray::fromStdString(cipherText), QByteArray::AbortOnBase64DecodingErrors);
  const std::string all = decoded ? decoded.decoded.toStdString() : std::string();
  if (all.size() < 3 * Keysize || all.size() % Keysize != 0) return failed;
  std::string bytes = all.substr(2 * Keysize);
  if (!Run(false, bytes, passPhrase, all.substr(0, Keysize), all.substr(Keysize, Keysize))) return failed;
  const auto padding = uint8_t(bytes.back());
  if (padding == 0 || padding > Keysize || bytes.substr(bytes.size() - padding) != std::string(padding, char(padding)))
    return failed;
  return Plain::Success(bytes.substr(0, bytes.size() - padding));
}

}  // namespace diagnostics
