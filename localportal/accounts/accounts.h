#pragma once
#include <google/protobuf/any.pb.h>

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "localportal/accounts/database.h"
#include "localportal/portal.h"
#include "quillongames/api/economy/economy.pb.h"

namespace localportal {

struct Account {
  int64_t Id = 0;
  std::string Username;
  std::string Email;
  std::string Gender;    // "m", "h" or "undefined"
  std::string Language;  // two letters
  bool IsGuest = false;
  int64_t Chips = 0;

  std::string IdText() const { return std::to_string(Id); }
};

// The players of this portal: who they are, how they prove it, and their chips.
class Accounts {
 public:
  explicit Accounts(Portal& portal);

  std::optional<Account> Find(int64_t id);
  std::optional<Account> WithId(const std::string& id);  // as messages write it
  std::optional<Account> Named(const std::string& username);
  // Whoever's session token came with the call.
  std::optional<Account> Of(const Caller& who);

  // Gives chips, or takes them if negative: all or none. The new balance; none if there are too few.
  std::optional<int64_t> Pay(int64_t account, int64_t chips);
  // Asks for help before a payment fails; true if the account has been given what it lacked.
  void AtTooFewChips(std::function<bool(int64_t account, int64_t missing)> help) { m_atTooFewChips = std::move(help); }

  // Records that each sign-in brings along; a domain adds its own:
  //   portal.Get<Accounts>().AtSignIn([](const Account& who, SignInData& data) { data.Add(Wallet(who)); });
  class SignInData {
   public:
    explicit SignInData(google::protobuf::RepeatedPtrField<google::protobuf::Any>& list) : m_list(list) {}
    void Add(const google::protobuf::Message& record) { m_list.Add()->PackFrom(record); }

   private:
    google::protobuf::RepeatedPtrField<google::protobuf::Any>& m_list;
  };
  void AtSignIn(std::function<void(const Account&, SignInData&)> add) { m_atSignIn.push_back(std::move(add)); }
  void FillSignIn(const Account& account, SignInData data);

  // What players may be called: 3 to 20 letters and digits. Nobody signs as the portal.
  static bool IsName(const std::string& username);
  // What comes closest to a name from elsewhere, such as "José García"; empty if nothing does.
  static std::string NameFrom(const std::string& person);
  // The wished name, or a made-up one if that is empty or taken.
  std::string FreeName(std::string wished, bool isGuest);
  Account Create(const std::string& username, bool isGuest);
  void Rename(int64_t account, const std::string& username);
  void SetEmail(int64_t account, const std::string& email);
  bool IsEmailTaken(const std::string& email);
  std::optional<Account> WithEmail(const std::string& email);
  void SetGender(int64_t account, const std::string& gender);
  void SetLanguage(int64_t account, const std::string& language);
  void BecomeRegular(int64_t account);

  // A password is kept as its hash, which is slow to make: calls do that beside the main thread (Portal::OnPrepared).
  int Rounds() const { return m_rounds; }
  std::string PasswordHash(int64_t account);  // empty without one
  void SetPasswordHash(int64_t account, const std::string& hash);
  void SetPassword(int64_t account, const std::string& password);  // makes the hash on the spot, for tests
  // Whoever is signed in with this account has to sign in again.
  void SignOutEverywhere(int64_t account);
  // Hears of that, to end what else was opened with the account.
  void AtSignOutEverywhere(std::function<void(int64_t account)> end) { m_atSignOut.push_back(std::move(end)); }

  // Other proofs of who somebody is: a device, or an account elsewhere. The secret is kept as a digest.
  std::optional<Account> Proven(const std::string& provider, const std::string& secret);
  void AddProof(int64_t account, const std::string& provider, const std::string& secret);
  bool RemoveProof(int64_t account, const std::string& provider);
  std::vector<std::string> ProofsOf(int64_t account);

  // A new session token, which is known here by its digest only.
  std::string NewToken(int64_t account);

  // Letters that the portal would have sent. The program prints them, and they lie in its folder as mail.txt. Tests
  // read them here.
  struct Letter {
    std::string To, Text;
  };
  void Send(Letter letter);
  const std::vector<Letter>& Letters() const { return m_letters; }

 private:
  std::optional<Account> One(const std::string& condition, const std::vector<Database::Value>& values);

  Portal& m_portal;
  Database& m_database;
  const int m_rounds;
  std::vector<std::function<void(const Account&, SignInData&)>> m_atSignIn;
  std::vector<std::function<void(int64_t)>> m_atSignOut;
  std::function<bool(int64_t, int64_t)> m_atTooFewChips;
  std::vector<Letter> m_letters;
};

// What a player has, as the app is told.
quillongames::api::economy::Wallet WalletOf(const Account& who);

// Answers a call that only a signed-in player may make:
//   OnSignedIn<rpc::Friends::List>(portal, [&](const Account& who, const ListRequest& request) { … });
template <class Method>
void OnSignedIn(
    Portal& portal,
    std::function<Answer<typename Method::Response>(const Account&, const typename Method::Request&)> handler) {
  portal.On<Method>(
      [&portal, handler = std::move(handler)](
          const Caller& who, const typename Method::Request& request) -> Answer<typename Method::Response> {
        const auto account = portal.Get<Accounts>().Of(who);
        if (!account) return Refusal{engine::Status::Unauthenticated, "sign in first"};
        return handler(*account, request);
      });
}
// Who a request says that it is from; null if it has no word for that. Each package has its own.
template <class Request>
auto SenderIn(const Request& request) {
  if constexpr (requires { request.user_session(); })
    return &request.user_session().user_id();
  else if constexpr (requires { request.user_id().user_id(); })
    return &request.user_id().user_id();
  else if constexpr (requires { request.user().user_id(); })
    return &request.user().user_id();
  else if constexpr (requires { request.user_id(); })
    return &request.user_id();
  else if constexpr (requires { request.player_id(); })
    return &request.player_id();
  else if constexpr (requires { request.me(); })
    return &request.me();
  else if constexpr (requires { request.from(); })
    return &request.from();
  else if constexpr (requires { request.decliner_id(); })
    return &request.decliner_id();
  else if constexpr (requires { request.sender_id(); })
    return &request.sender_id();
  else
    return nullptr;
}
// The refusal for whoever speaks for somebody else.
template <class Request>
std::optional<Refusal> NotFrom(const Account& who, const Request& request) {
  if constexpr (!std::is_null_pointer_v<decltype(SenderIn(request))>)
    if (*SenderIn(request) != who.IdText()) return Refusal{engine::Status::PermissionDenied, "not your account"};
  return std::nullopt;
}
// The same for a call that says who makes it: nobody speaks for somebody else.
template <class Method>
void OnOwn(Portal& portal,
           std::function<Answer<typename Method::Response>(const Account&, const typename Method::Request&)> handler) {
  static_assert(!std::is_null_pointer_v<decltype(SenderIn(typename Method::Request()))>, "It says nothing of that.");
  OnSignedIn<Method>(
      portal,
      [handler = std::move(handler)](const Account& who,
                                     const typename Method::Request& request) -> Answer<typename Method::Response> {
        if (const auto refusal = NotFrom(who, request)) return *refusal;
        return handler(who, request);
      });
}
// The same for a stream.
template <class Method>
void OnWatchSignedIn(
    Portal& portal,
    std::function<void(const Account&, const typename Method::Request&, PushTo<typename Method::Response>)> handler) {
  portal.OnWatch<Method>([&portal, handler = std::move(handler)](const Caller& who,
                                                                 const typename Method::Request& request,
                                                                 PushTo<typename Method::Response> push) {
    const auto account = portal.Get<Accounts>().Of(who);
    if (!account) return push.End(engine::Status::Unauthenticated, "sign in first");
    handler(*account, request, std::move(push));
  });
}

}  // namespace localportal
