/*
 * Keeps the portal's players in three tables: the accounts, the proofs that lead to them and the
 * tokens of their sessions. Every lookup of an account ends in One, which puts a condition behind
 * a fixed list of columns. Tokens and proofs are stored as digests, so whatever a caller brings is
 * digested before it is looked up. Other domains join in through callbacks, which run at sign-in,
 * at sign-out everywhere and when a payment finds too few chips.
 */
#include "localportal/accounts/accounts.h"

#include <QtCore/QRandomGenerator>
#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>

#include "localportal/accounts/passwords.h"

namespace localportal {
namespace {

constexpr int64_t FirstChips = 10'000;
constexpr int TokenBytes = 32;
constexpr int RoundsOnDisk = 100'000;  // a third of a second for each guess
constexpr int RoundsInMemory = 100;    // gone with the process anyway

// One reads these by position, from 0 for the id to 6 for the chips, so a change of order here has
// to be made there too.
constexpr const char* Columns = "SELECT id, username, email, gender, language, is_guest, chips FROM accounts WHERE ";

constexpr uintmax_t LargestMail = 20'000'000;  // bytes; then a new file begins, and the one before last is gone

constexpr size_t ShortestUsername = 3, LongestUsername = 20;
constexpr const char* OwnName = "veltra";

// std::isalnum must not be given a negative char, hence the cast. Where char is signed, the second
// test turns away the bytes of longer UTF-8 letters, whatever the locale says of them.
bool IsAsciiLetterOrDigit(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) && letter > 0; }

// The upper bound is excluded, so the number has five or six digits. Even "player999999" has only
// 12 characters and stays within LongestUsername.
std::string MadeUpName(const std::string& kind) {
  return kind + std::to_string(QRandomGenerator::global()->bounded(10'000, 1'000'000));
}

}  // namespace

Accounts::Accounts(Portal& portal)
    : m_portal(portal),
      m_database(portal.Get<Database>()),
      m_rounds(portal.Options().Folder.empty() ? RoundsInMemory : RoundsOnDisk) {
  // With NOCASE "Marta" and "marta" are one name, both for UNIQUE and for the lookups. An email
  // may be NULL in many rows, as UNIQUE does not compare NULLs. The CHECK on chips backs up the
  // condition in Pay.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS accounts ("
      "id INTEGER PRIMARY KEY AUTOINCREMENT,"
      "username TEXT NOT NULL UNIQUE COLLATE NOCASE,"
      "email TEXT UNIQUE COLLATE NOCASE,"
      "password TEXT,"
      "gender TEXT NOT NULL DEFAULT 'undefined',"
      "language TEXT NOT NULL DEFAULT 'en',"
      "is_guest INTEGER NOT NULL,"
      "chips INTEGER NOT NULL CHECK (chips >= 0))");
  // The two keys say different things: a secret leads to one account only, and an account has at
  // most one proof from each provider.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS proofs ("
      "provider TEXT NOT NULL, digest TEXT NOT NULL,"
      "account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "PRIMARY KEY (provider, digest), UNIQUE (account, provider))");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS tokens ("
      "digest TEXT PRIMARY KEY, account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE)");
}

// The condition becomes part of the statement, so it has to be fixed text from this class.
// Whatever comes from outside belongs in the values, one for each question mark.
std::optional<Account> Accounts::One(const std::string& condition, const std::vector<Database::Value>& values) {
  const auto rows = m_database.Ask(Columns + condition, values);
  if (rows.empty()) return std::nullopt;
  const auto& row = rows.front();
  return Account{row.Int(0), row.Text(1), row.Text(2), row.Text(3), row.Text(4), row.Int(5) != 0, row.Int(6)};
}

std::optional<Account> Accounts::Find(int64_t id) { return One("id = ?", {id}); }
// The whole text must be the number: "12" is looked up, while "12a", " 12", an empty text or a
// number too large for 64 bits gives none.
std::optional<Account> Accounts::WithId(const std::string& id) {
  int64_t number = 0;
  const auto read = std::from_chars(id.data(), id.data() + id.size(), number);
  return read.ec == std::errc() && read.ptr == id.data() + id.size() ? Find(number) : std::nullopt;
}
std::optional<Account> Accounts::Named(const std::string& username) { return One("username = ?", {username}); }
std::optional<Account> Accounts::WithEmail(const std::string& email) { return One("email = ?", {email}); }

std::optional<Account> Accounts::Of(const Caller& who) {
  if (who.Token().empty()) return std::nullopt;
  // For an unknown token the inner query gives NULL, which equals no id, so no account is found.
  return One("id = (SELECT account FROM tokens WHERE digest = ?)", {Passwords::Digest(who.Token())});
}

// The check and the change are one statement, so the balance cannot change between them. No row
// comes back if the chips do not suffice or if there is no such account; Find then tells the two
// apart.
std::optional<int64_t> Accounts::Pay(int64_t account, int64_t chips) {
  const auto changed = m_database.Ask(
      "UPDATE accounts SET chips = chips + ? WHERE id = ? AND chips + ? >= 0 RETURNING chips", {chips, account, chips});
  if (!changed.empty()) return changed.front().Int(0);
  const auto who = Find(account);
  // With 100 chips and a payment of -150, the help is asked for 150 - 100 = 50.
  if (!who || !m_atTooFewChips || !m_atTooFewChips(account, -chips - who->Chips)) return std::nullopt;
  // The second try may ask for help again, so a help that answers true must really have given what
  // was missing.
  return Pay(account, chips);
}

// The additions run in the order in which they were registered. The data is passed by value but
// refers to the caller's list, where the records end up.
void Accounts::FillSignIn(const Account& account, SignInData data) {
  for (const auto& add : m_atSignIn) add(account, data);
}

// The size counts bytes, which is the same as letters here, as only ASCII passes. OwnName is
// refused anywhere in the name and in any case.
bool Accounts::IsName(const std::string& username) {
  return username.size() >= ShortestUsername && username.size() <= LongestUsername &&
         std::ranges::all_of(username, IsAsciiLetterOrDigit) &&
         !QString::fromStdString(username).contains(QLatin1String(OwnName), Qt::CaseInsensitive);
}

// "José García" becomes "JoseGarcia": the accents and the space are dropped. A letter that does
// not fall apart is lost whole, so "Łukasz" becomes "ukasz". What is longer than 20 is cut, and
// what is then still no name gives an empty text.
std::string Accounts::NameFrom(const std::string& person) {
  std::string name;
  // An accented letter falls apart into the letter and its accent.
  for (const char letter : QString::fromStdString(person).normalized(QString::NormalizationForm_D).toStdString())
    if (IsAsciiLetterOrDigit(letter) && name.size() < LongestUsername) name += letter;
  return IsName(name) ? name : std::string();
}

std::string Accounts::FreeName(std::string wished, bool isGuest) {
  while (wished.empty() || Named(wished)) wished = MadeUpName(isGuest ? "guest" : "player");
  return wished;
}

// The account may bear another name than the one asked for, as FreeName replaces one that is
// taken; callers should read it from the result.
Account Accounts::Create(const std::string& username, bool isGuest) {
  m_database.Run("INSERT INTO accounts (username, is_guest, chips) VALUES (?, ?, ?)",
                 {FreeName(username, isGuest), int64_t(isGuest), FirstChips});
  // LastId has to be asked right after the insert, before another one changes it.
  return *Find(m_database.LastId());
}

void Accounts::Rename(int64_t account, const std::string& username) {
  m_database.Run("UPDATE accounts SET username = ? WHERE id = ?", {username, account});
}
void Accounts::SetEmail(int64_t account, const std::string& email) {
  // An empty email is stored as NULL. As empty texts, the second account without one would break
  // the UNIQUE rule.
  m_database.Run("UPDATE accounts SET email = NULLIF(?, '') WHERE id = ?", {email, account});
}
bool Accounts::IsEmailTaken(const std::string& email) { return !email.empty() && WithEmail(email); }
void Accounts::SetGender(int64_t account, const std::string& gender) {
  m_database.Run("UPDATE accounts SET gender = ? WHERE id = ?", {gender, account});
}
void Accounts::SetLanguage(int64_t account, const std::string& language) {
  m_database.Run("UPDATE accounts SET language = ? WHERE id = ?", {language, account});
}
void Accounts::BecomeRegular(int64_t account) {
  m_database.Run("UPDATE accounts SET is_guest = 0 WHERE id = ?", {account});
}

std::string Accounts::PasswordHash(int64_t account) {
  const auto rows = m_database.Ask("SELECT password FROM accounts WHERE id = ?", {account});
  return rows.empty() ? std::string() : rows.front().Text(0);
}
void Accounts::SetPasswordHash(int64_t account, const std::string& hash) {
  m_database.Run("UPDATE accounts SET password = ? WHERE id = ?", {hash, account});
}

void Accounts::SetPassword(int64_t account, const std::string& password) {
  SetPasswordHash(account, Passwords::Hash(password, m_rounds));
}

// The tokens go first, so that a stream that is cut cannot be opened again with the old one. The
// streams know their tokens in plain form, hence each is digested to compare it with the deleted
// rows. The callbacks come last, when no session is left.
void Accounts::SignOutEverywhere(int64_t account) {
  std::set<std::string> tokens;
  for (const auto& row : m_database.Ask("DELETE FROM tokens WHERE account = ? RETURNING digest", {account}))
    tokens.insert(row.Text(0));
  m_portal.CutStreamsOf([&](const std::string& token) { return tokens.contains(Passwords::Digest(token)); });
  for (const auto& end : m_atSignOut) end(account);
}

std::optional<Account> Accounts::Proven(const std::string& provider, const std::string& secret) {
  return One("id = (SELECT account FROM proofs WHERE provider = ? AND digest = ?)",
             {provider, Passwords::Digest(secret)});
}
void Accounts::AddProof(int64_t account, const std::string& provider, const std::string& secret) {
  m_database.Together([&] {
    // The old proof must be gone before the insert, or UNIQUE (account, provider) would refuse the
    // new one.
    RemoveProof(account, provider);  // one of a kind for each account; somebody else's is never taken away
    m_database.Run("INSERT INTO proofs (provider, digest, account) VALUES (?, ?, ?)",
                   {provider, Passwords::Digest(secret), account});
  });
}
bool Accounts::RemoveProof(int64_t account, const std::string& provider) {
  return m_database.Run("DELETE FROM proofs WHERE account = ? AND provider = ?", {account, provider}) > 0;
}
std::vector<std::string> Accounts::ProofsOf(int64_t account) {
  std::vector<std::string> providers;
  for (const auto& row : m_database.Ask("SELECT provider FROM proofs WHERE account = ? ORDER BY provider", {account}))
    providers.push_back(row.Text(0));
  return providers;
}

// Earlier tokens stay valid, so an account can be signed in on several devices. The caller must
// keep the result, as it cannot be had from the digest again.
std::string Accounts::NewToken(int64_t account) {
  const std::string token = Passwords::Random(TokenBytes);
  m_database.Run("INSERT INTO tokens (digest, account) VALUES (?, ?)", {Passwords::Digest(token), account});
  return token;
}

void Accounts::Send(Letter letter) {
  if (const std::filesystem::path folder = m_portal.Options().Folder; !folder.empty()) {
    const std::string written = "To: " + letter.To + "\n" + letter.Text + "\n\n";
    const auto file = folder / "mail.txt";
    std::error_code none;  // there is no such file yet
    // On an error file_size returns the largest number there is, so the error has to be looked at
    // before the size. The size is checked before writing, so the file may exceed the limit by its
    // last letter.
    if (const auto size = std::filesystem::file_size(file, none); !none && size > LargestMail)
      std::filesystem::rename(file, folder / "mail-before.txt", none);
    std::ofstream(file, std::ios::app) << written;
    std::cout << written << std::flush;
  }
  // This comes last because it moves the letter away. Without an observer nothing is kept, so the
  // list does not grow in a portal that runs for long.
  if (m_portal.Options().IsObserved) m_letters.push_back(std::move(letter));
}

}  // namespace localportal
