// Signing in: with a name and password, as the guest of a device, or with an account elsewhere.
#include <QtCore/QJsonDocument>

#include "localportal/accounts/passwords.h"
#include "localportal/accounts/sign_in.h"
#include "quillongames/api/login/links.pb.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/profile/profile.pb.h"

namespace localportal {
namespace {

using namespace quillongames::api::login;
using engine::Status;

constexpr size_t GuestPart = 15;  // letters of the device's identifier that make the name, and as many the password

std::string GuestWord(const std::string& device, size_t from) {
  std::string word;
  for (const char letter : device.substr(from, GuestPart))
    if (letter != '-') word += char(std::tolower(static_cast<unsigned char>(letter)));
  return word;
}

Answer<LoginResponse> Guest(Portal& portal, const std::string& id, const Device& device) {
  if (id.size() < 2 * GuestPart) return Refusal{Status::InvalidArgument, "invalid device id"};
  auto& accounts = portal.Get<Accounts>();
  const std::string proof = GuestProof(GuestWord(id, 0), GuestWord(id, GuestPart));
  if (const auto known = accounts.Proven(GuestProvider, proof)) return SignIn(portal, *known, device, false);
  const Account guest = Newcomer(portal, {}, true, device.language());
  accounts.AddProof(guest.Id, GuestProvider, proof);
  return SignIn(portal, guest, device, true);
}

// Who guesses passwords has to wait. A device on which the account has been open before is counted by itself, all
// others together: so no stranger keeps players out of their own.
class Guesses : public engine::Owner {
 public:
  explicit Guesses(Portal& portal) : m_database(portal.Get<Database>()) {
    portal.Get<Accounts>();  // its tables come first
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS known_devices ("
        "account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, digest TEXT NOT NULL, "
        "PRIMARY KEY (account, digest)) WITHOUT ROWID");
  }
  void Know(int64_t account, const Device& device) {
    if (device.id().empty()) return;
    m_database.Run("INSERT OR IGNORE INTO known_devices (account, digest) VALUES (?, ?)",
                   {account, Passwords::Digest(device.id())});
  }
  bool MayGuess(int64_t account, const Device& device) {
    auto& wrong = WrongOnes(account, device);
    std::erase_if(wrong, [now = Database::Now()](int64_t at) { return at + Minutes * 60 <= now || at > now; });
    return wrong.size() < Most;
  }
  void WasWrong(int64_t account, const Device& device) { WrongOnes(account, device).push_back(Database::Now()); }
  void WasRight(int64_t account, const Device& device) { WrongOnes(account, device).clear(); }
  void Forget(int64_t account) { m_wrong.erase(account); }

 private:
  static constexpr size_t Most = 10;  // wrong ones in so many minutes
  static constexpr int64_t Minutes = 5;

  std::vector<int64_t>& WrongOnes(int64_t account, const Device& device) {
    const std::string digest = Passwords::Digest(device.id());
    const bool isKnown =
        !m_database.Ask("SELECT 1 FROM known_devices WHERE account = ? AND digest = ?", {account, digest}).empty();
    return m_wrong[account][isKnown ? digest : std::string()];
  }

  Database& m_database;
  std::map<int64_t, std::map<std::string, std::vector<int64_t>>> m_wrong;  // by account, then by known device
};

// Whose account is to be opened with its password; a guest's needs none.
std::optional<Account> Named(Portal& portal, const LoginUserPassword& given) {
  auto& accounts = portal.Get<Accounts>();
  if (accounts.Proven(GuestProvider, GuestProof(given.username(), given.password()))) return std::nullopt;
  const auto account = accounts.Named(given.username());
  return account && !account->IsGuest ? account : std::nullopt;
}

// The hash that the password was found to fit, if it does.
Portal::Work Compare(Portal& portal, const LoginUserPassword& given, const Device& device) {
  const auto account = Named(portal, given);
  if (!account || !portal.Get<Guesses>().MayGuess(account->Id, device)) return {};
  return [password = given.password(), hash = portal.Get<Accounts>().PasswordHash(account->Id)] {
    return Passwords::Matches(password, hash) ? hash : std::string();
  };
}

Answer<LoginResponse> Regular(Portal& portal, const LoginUserPassword& given, const Device& device,
                              const std::string& fitting) {
  auto& accounts = portal.Get<Accounts>();
  if (const auto guest = accounts.Proven(GuestProvider, GuestProof(given.username(), given.password())))
    return SignIn(portal, *guest, device, false);
  const auto account = Named(portal, given);
  if (!account) return Refuse(ERROR_CODE_INVALID_LOGIN);
  auto& guesses = portal.Get<Guesses>();
  if (!guesses.MayGuess(account->Id, device))
    return Refusal{Status::ResourceExhausted, "too many guesses; wait some minutes"};
  if (fitting.empty() || fitting != accounts.PasswordHash(account->Id)) {
    guesses.WasWrong(account->Id, device);
    return Refuse(ERROR_CODE_INVALID_PASSWORD);
  }
  guesses.WasRight(account->Id, device);
  return SignIn(portal, *account, device, false);
}

// Nobody here can ask the other company, so its token counts as the person.
Answer<LoginResponse> Elsewhere(Portal& portal, const std::string& provider, const std::string& token,
                                const std::string& name, const Device& device) {
  if (token.empty()) return Refuse(ERROR_CODE_INVALID_TOKEN);
  auto& accounts = portal.Get<Accounts>();
  if (const auto known = accounts.Proven(provider, token)) return SignIn(portal, *known, device, false);
  const Account account = Newcomer(portal, Accounts::NameFrom(name), false, device.language());
  accounts.AddProof(account.Id, provider, token);
  return SignIn(portal, account, device, true);
}

void TellWhoIsSignedIn(Portal& portal, const Account& who, Accounts::SignInData& data) {
  quillongames::api::profile::User user;
  user.set_username(who.Username);
  user.set_user_id(uint64_t(who.Id));
  user.set_gender(who.Gender);
  user.set_lang(who.Language);
  data.Add(user);

  data.Add(WalletOf(who));

  UserLinks links;
  for (const auto& provider : portal.Get<Accounts>().ProofsOf(who.Id))
    if (provider != GuestProvider) (*links.mutable_links())[provider] = who.IdText();
  data.Add(links);
}

const Serves login([](Portal& portal) {
  portal.Get<Accounts>().AtSignIn(
      [&portal](const Account& who, Accounts::SignInData& data) { TellWhoIsSignedIn(portal, who, data); });

  portal.Get<Accounts>().AtSignOutEverywhere([&portal](int64_t account) { portal.Get<Guesses>().Forget(account); });

  const auto compare = [&portal](const Caller&, const LoginRequest& request) {
    return request.has_login_user_pass() ? Compare(portal, request.login_user_pass(), request.device())
                                         : Portal::Work();
  };
  portal.OnPrepared<rpc::Login::Login>(
      compare,
      [&portal](const Caller&, const LoginRequest& request, const std::string& fitting) -> Answer<LoginResponse> {
        const Device& device = request.device();
        switch (request.login_data_case()) {
          case LoginRequest::kLoginDevice:
            return Guest(portal, request.login_device().id(), device);
          case LoginRequest::kLoginUserPass:
            return Regular(portal, request.login_user_pass(), device, fitting);
          case LoginRequest::kLoginFacebook:
            return Elsewhere(portal, "facebook", request.login_facebook().token(), request.login_facebook().name(),
                             device);
          case LoginRequest::kLoginGoogle:
            return Elsewhere(portal, "google", request.login_google().token(),
                             NameInToken(request.login_google().token()), device);
          case LoginRequest::kLoginApple:
            return Elsewhere(portal, "apple", request.login_apple().token(), {}, device);
          default:
            return Refuse(ERROR_CODE_INVALID_PROVIDER);
        }
      });
});

}  // namespace

Refusal Refuse(ErrorCode code) {
  const bool isTaken = code == ERROR_CODE_USER_ALREADY_EXIST || code == ERROR_CODE_EMAIL_ALREADY_EXIST ||
                       code == ERROR_CODE_THIRD_PARTY_ACCOUNT_ALREADY_LINKED;
  return {isTaken ? Status::AlreadyExists : Status::InvalidArgument, ErrorCode_Name(code)};
}

Account Newcomer(Portal& portal, const std::string& name, bool isGuest, const std::string& language) {
  auto& accounts = portal.Get<Accounts>();
  const Account account = accounts.Create(name, isGuest);
  if (!language.empty()) accounts.SetLanguage(account.Id, language);
  return *accounts.Find(account.Id);
}

LoginResponse SignIn(Portal& portal, const Account& account, const Device& device, bool isNew) {
  auto& accounts = portal.Get<Accounts>();
  portal.Get<Guesses>().Know(account.Id, device);
  LoginResponse answer;
  answer.set_token(accounts.NewToken(account.Id));
  answer.set_id(account.IdText());
  answer.set_new_user(isNew);
  answer.set_guest_user(account.IsGuest);
  accounts.FillSignIn(account, Accounts::SignInData(*answer.mutable_data()));
  return answer;
}

// A token of Google is a signed record of the person; its middle part can be read.
std::string NameInToken(const std::string& token) {
  const auto parts = QByteArray::fromStdString(token).split('.');
  if (parts.size() != 3) return {};
  const auto claims = QJsonDocument::fromJson(QByteArray::fromBase64(parts[1], QByteArray::Base64UrlEncoding));
  return claims[QStringLiteral("name")].toString().toStdString();
}

std::string GuestProof(const std::string& username, const std::string& password) { return username + " " + password; }

}  // namespace localportal
