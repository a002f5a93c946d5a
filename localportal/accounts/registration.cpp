// New accounts, guests who become regular players, and forgotten passwords.
#include <regex>

#include "localportal/accounts/once.h"
#include "localportal/accounts/passwords.h"
#include "localportal/accounts/sign_in.h"
#include "quillongames/api/login/recovery.rpc.h"
#include "quillongames/api/login/registration.rpc.h"

namespace localportal {

using namespace quillongames::api::login;
using engine::Status;

std::optional<ErrorCode> FaultIn(Accounts& accounts, const std::string& username, const std::string& password,
                                 const std::string& email) {
  static const std::regex Name("[a-zA-Z0-9]{3,20}");
  static const std::regex Email("[^@ ]+@[^@ ]+\\.[^@ ]+");
  if (!std::regex_match(username, Name)) return ERROR_CODE_INVALID_USERNAME;
  if (accounts.Named(username)) return ERROR_CODE_USER_ALREADY_EXIST;
  if (password.size() < 4 || password.find(' ') != password.npos) return ERROR_CODE_INVALID_PASSWORD;
  if (!email.empty() && !std::regex_match(email, Email)) return ERROR_CODE_INVALID_EMAIL;
  if (accounts.IsEmailTaken(email)) return ERROR_CODE_EMAIL_ALREADY_EXIST;
  return std::nullopt;
}

namespace {

// What a guest earns by becoming a regular player.
int64_t Reward(GuestConversion how) { return how == GUEST_CONVERSION_REGULAR ? 5'000 : 10'000; }

Answer<RegisterResponse> Register(Portal& portal, const RegisterRequest& request) {
  auto& accounts = portal.Get<Accounts>();
  const auto& legal = request.legal();
  const bool hasAccepted = std::any_of(legal.begin(), legal.end(), [](const Legal& one) { return one.accepted(); });
  if (!hasAccepted) return Refuse(ERROR_CODE_TERMS_NOT_ACCEPTED);
  if (const auto fault = FaultIn(accounts, request.user_name(), request.password(), request.email()))
    return Refuse(*fault);
  Account account;
  portal.Get<Database>().Together([&] {
    account = accounts.Create(request.user_name(), false);
    accounts.SetPassword(account.Id, request.password());
    accounts.SetEmail(account.Id, request.email());
  });
  RegisterResponse answer;
  *answer.mutable_login() = SignIn(portal, account, true);
  return answer;
}

// These refusals name their cause in words of their own.
Refusal RefuseConversion(ErrorCode code) {
  switch (code) {
    case ERROR_CODE_USER_ALREADY_EXIST:
      return {Status::AlreadyExists, "user already exist"};
    case ERROR_CODE_EMAIL_ALREADY_EXIST:
      return {Status::AlreadyExists, "mail already exist"};
    case ERROR_CODE_INVALID_USERNAME:
      return {Status::InvalidArgument, "invalid username"};
    case ERROR_CODE_INVALID_PASSWORD:
      return {Status::InvalidArgument, "invalid password"};
    case ERROR_CODE_INVALID_EMAIL:
      return {Status::InvalidArgument, "invalid email"};
    default:
      return Refuse(code);
  }
}

std::optional<Refusal> ConvertElsewhere(Accounts& accounts, const Account& guest, const std::string& provider,
                                        const std::string& token, const std::string& refusal,
                                        const std::string& name = {}) {
  if (token.empty()) return Refuse(ERROR_CODE_INVALID_TOKEN);
  if (accounts.Proven(provider, token)) return Refusal{Status::AlreadyExists, refusal};
  accounts.AddProof(guest.Id, provider, token);
  accounts.Rename(guest.Id, accounts.FreeName(name, false));
  return std::nullopt;
}

std::optional<Refusal> ConvertRegular(Accounts& accounts, const Account& guest, const ConvertGuestUserPassword& to) {
  if (const auto fault = FaultIn(accounts, to.new_username(), to.new_password(), to.email()))
    return RefuseConversion(*fault);
  accounts.Rename(guest.Id, to.new_username());
  accounts.SetPassword(guest.Id, to.new_password());
  accounts.SetEmail(guest.Id, to.email());
  return std::nullopt;
}

Answer<ConvertGuestResponse> Convert(Portal& portal, const Account& guest, const ConvertGuestRequest& request) {
  auto& accounts = portal.Get<Accounts>();
  const auto proven = accounts.Proven(GuestProvider, GuestProof(request.old_username(), request.old_password()));
  if (!guest.IsGuest || !proven || proven->Id != guest.Id) return Refuse(ERROR_CODE_INVALID_LOGIN);

  std::optional<Refusal> refusal;
  GuestConversion how = GUEST_CONVERSION_INVALID;
  switch (request.convert_guest_data_case()) {
    case ConvertGuestRequest::kConvertGuestUserPass:
      how = GUEST_CONVERSION_REGULAR;
      refusal = ConvertRegular(accounts, guest, request.convert_guest_user_pass());
      break;
    case ConvertGuestRequest::kConvertGuestFacebook:
      how = GUEST_CONVERSION_FACEBOOK;
      refusal = ConvertElsewhere(accounts, guest, "facebook", request.convert_guest_facebook().token(),
                                 "already connected", request.convert_guest_facebook().name());
      break;
    case ConvertGuestRequest::kConvertGuestGoogle:
      how = GUEST_CONVERSION_GOOGLE;
      refusal = ConvertElsewhere(accounts, guest, "google", request.convert_guest_google().token(), "already used");
      break;
    case ConvertGuestRequest::kConvertGuestApple:
      how = GUEST_CONVERSION_APPLE;
      refusal = ConvertElsewhere(accounts, guest, "apple", request.convert_guest_apple().token(), "already exist");
      break;
    default:
      refusal = Refuse(ERROR_CODE_INVALID_PROVIDER);
  }
  if (refusal) return *refusal;
  accounts.BecomeRegular(guest.Id);
  accounts.RemoveProof(guest.Id, GuestProvider);  // the device may have a new guest now
  accounts.Pay(guest.Id, Reward(how));
  return ConvertGuestResponse();
}

// Links in letters that were sent and not used yet. They outlive the portal's process: whoever follows one may start it
// anew.
class Recoveries {
 public:
  explicit Recoveries(Portal& portal) : m_database(portal.Get<Database>()) {
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS recoveries ("
        "digest TEXT PRIMARY KEY, account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE)");
  }
  std::string LinkFor(int64_t account) {
    const std::string token = Passwords::Random(16);
    m_database.Run("INSERT INTO recoveries (digest, account) VALUES (?, ?)", {Passwords::Digest(token), account});
    return "veltrajuegos://open?deep_link_value=veltrajuegos://link?open=reset_password&token=" + token;
  }
  // Whose it is, once.
  std::optional<int64_t> Take(const std::string& token) {
    const auto taken =
        m_database.Ask("DELETE FROM recoveries WHERE digest = ? RETURNING account", {Passwords::Digest(token)});
    if (taken.empty()) return std::nullopt;
    return taken.front().Int(0);
  }

 private:
  Database& m_database;
};

const Serves registration([](Portal& portal) {
  portal.Get<Accounts>().AtSignIn([](const Account& who, Accounts::SignInData& data) {
    if (!who.IsGuest) return;
    ResourcesForGuestUserConversions rewards;
    for (const auto how :
         {GUEST_CONVERSION_REGULAR, GUEST_CONVERSION_FACEBOOK, GUEST_CONVERSION_APPLE, GUEST_CONVERSION_GOOGLE}) {
      auto* reward = rewards.add_conversions();
      reward->set_guest_conversion_type(how);
      reward->mutable_resource()->set_type("chips");
      reward->mutable_resource()->set_amount(Reward(how));
    }
    data.Add(rewards);
  });

  portal.On<rpc::Register::Register>(
      [&portal](const Caller&, const RegisterRequest& request) { return Register(portal, request); });
  OnChips<rpc::Register::ConvertGuest>(portal, [&portal](const Account& who, const ConvertGuestRequest& request) {
    return Convert(portal, who, request);
  });

  portal.On<rpc::PasswordRecovery::RecoverPasswordByEmail>(
      [&portal](const Caller&, const RecoverPasswordByEmailRequest& request) -> Answer<google::protobuf::Empty> {
        auto& accounts = portal.Get<Accounts>();
        const auto account = accounts.WithEmail(request.email());
        if (!account) return Refuse(ERROR_CODE_INVALID_EMAIL);
        const std::string link = portal.Get<Recoveries>().LinkFor(account->Id);
        accounts.Send({request.email(), "Hello " + account->Username + ", choose a new password here: " + link});
        return google::protobuf::Empty();
      });
  portal.On<rpc::PasswordRecovery::ResetPassword>(
      [&portal](const Caller&, const ResetPasswordRequest& request) -> Answer<ResetPasswordResponse> {
        if (request.new_password().empty()) return Refuse(ERROR_CODE_INVALID_PASSWORD);
        const auto owner = portal.Get<Recoveries>().Take(request.token());
        if (!owner) return Refuse(ERROR_CODE_INVALID_TOKEN);
        auto& accounts = portal.Get<Accounts>();
        const auto account = accounts.Find(*owner);
        accounts.SetPassword(account->Id, request.new_password());
        ResetPasswordResponse answer;
        answer.set_user_name(account->Username);
        return answer;
      });
});

}  // namespace
}  // namespace localportal
