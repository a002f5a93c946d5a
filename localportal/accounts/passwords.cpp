#include "localportal/accounts/passwords.h"

#include <QtCore/QCryptographicHash>
#include <QtCore/QRandomGenerator>
#include <QtNetwork/QPasswordDigestor>

namespace localportal {
namespace {

constexpr int SaltBytes = 16;
constexpr int HashBytes = 32;

QByteArray Stretch(const std::string& password, const QByteArray& salt, int rounds) {
  return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, QByteArray::fromStdString(password), salt,
                                            rounds, HashBytes);
}

}  // namespace

std::string Passwords::Hash(const std::string& password, int rounds) {
  const std::string salt = Random(SaltBytes);
  const QByteArray hash = Stretch(password, QByteArray::fromStdString(salt), rounds);
  return std::to_string(rounds) + "$" + salt + "$" + hash.toHex().toStdString();
}

bool Passwords::Matches(const std::string& password, const std::string& hash) {
  const auto parts = QByteArray::fromStdString(hash).split('$');
  if (parts.size() != 3) return false;
  const QByteArray expected = QByteArray::fromHex(parts[2]);
  const QByteArray found = Stretch(password, parts[1], parts[0].toInt());
  if (found.size() != expected.size()) return false;
  int difference = 0;  // how long this takes must not tell how much of it was right
  for (qsizetype i = 0; i < found.size(); ++i) difference |= found[i] ^ expected[i];
  return difference == 0;
}

std::string Passwords::Digest(const std::string& secret) {
  return QCryptographicHash::hash(QByteArray::fromStdString(secret), QCryptographicHash::Sha256).toHex().toStdString();
}

std::string Passwords::Random(int bytes) {
  QByteArray random(bytes, 0);
  for (auto& byte : random) byte = char(QRandomGenerator::system()->generate() & 0xff);
  return random.toHex().toStdString();
}

}  // namespace localportal
