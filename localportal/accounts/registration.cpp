// New accounts, guests who become regular players, and forgotten passwords.
#include "localportal/accounts/once.h"
#include "localportal/accounts/passwords.h"
#include "localportal/accounts/sign_in.h"
#include "quillongames/api/login/recovery.rpc.h"
#include "quillongames/api/login/registration.rpc.h"

namespace localportal {

using namespace quillongames::api::login;
using engine::Status;

namespace {

constexpr size_t LongestPassword = 200, LongestEmail = 254;

// Something, an @, and something with a dot in it; without blanks.
bool IsEmail(const std::string& text) {
  const size_t at = text.find('@'), dot = text.rfind('.');
  return text.size() <= LongestEmail && text.find(' ') == text.npos && at != text.npos && at > 0 &&
         text.find('@', at + 1) == text.npos && dot != text.npos && dot > at + 1 && dot + 1 < text.size();
}

bool IsPassword(const std::string& text) {
  return text.size() >= 4 && text.size() <= LongestPassword && text.find(' ') == text.npos;
}

}  // namespace

std::optional<ErrorCode> FaultIn(Accounts& accounts, const std::string& username, const std::string& password,
                                 const std::string& email) {
  if (!Accounts::IsName(username)) return ERROR_CODE_INVALID_USERNAME;
  if (accounts.Named(username)) return ERROR_CODE_USER_ALREADY_EXIST;
  if (!IsPassword(password)) return ERROR_CODE_INVALID_PASSWORD;
  if (!email.empty() && !IsEmail(email)) return ERROR_CODE_INVALID_EMAIL;
  if (accounts.IsEmailTaken(email)) return ERROR_CODE_EMAIL_ALREADY_EXIST;
  return std::nullopt;
}

namespace {

// What a guest earns by becoming a regular player.
int64_t Reward(GuestConversion how) { return how == GUEST_CONVERSION_REGULAR ? 5'000 : 10'000; }

Portal::Work Hash(Portal& portal, const std::string& password) {
  return [password, rounds = portal.Get<Accounts>().Rounds()] { return Passwords::Hash(password, rounds); };
}

// Looked at before anything slow is done for whoever asks.
std::optional<ErrorCode> FaultIn(Accounts& accounts, const RegisterRequest& request) {
  if (std::ranges::none_of(request.legal(), &Legal::accepted)) return ERROR_CODE_TERMS_NOT_ACCEPTED;
  return FaultIn(accounts, request.user_name(), request.password(), request.email());
}

Answer<RegisterResponse> Register(Portal& portal, const RegisterRequest& request, const std::string& hash) {
  auto& accounts = portal.Get<Accounts>();
  if (const auto fault = FaultIn(accounts, request)) return Refuse(*fault);
  Account account;
  portal.Get<Database>().Together([&] {
    account = Newcomer(portal, request.user_name(), false, request.device().language());
    accounts.SetPasswordHash(account.Id, hash);
    accounts.SetEmail(account.Id, request.email());
  });
  RegisterResponse answer;
  *answer.mutable_login() = SignIn(portal, account, request.device(), true);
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
  accounts.Rename(guest.Id, accounts.FreeName(Accounts::NameFrom(name), false));
  return std::nullopt;
}

std::optional<Refusal> ConvertRegular(Accounts& accounts, const Account& guest, const ConvertGuestUserPassword& to,
                                      const std::string& hash) {
  if (const auto fault = FaultIn(accounts, to.new_username(), to.new_password(), to.email()))
    return RefuseConversion(*fault);
  accounts.Rename(guest.Id, to.new_username());
  accounts.SetPasswordHash(guest.Id, hash);
  accounts.SetEmail(guest.Id, to.email());
  return std::nullopt;
}

Answer<ConvertGuestResponse> Convert(Portal& portal, const Account& guest, const ConvertGuestRequest& request,
                                     const std::string& hash) {
  auto& accounts = portal.Get<Accounts>();
  const auto proven = accounts.Proven(GuestProvider, GuestProof(request.old_username(), request.old_password()));
  if (!guest.IsGuest || !proven || proven->Id != guest.Id) return Refuse(ERROR_CODE_INVALID_LOGIN);

  std::optional<Refusal> refusal;
  GuestConversion how = GUEST_CONVERSION_INVALID;
  switch (request.convert_guest_data_case()) {
    case ConvertGuestRequest::kConvertGuestUserPass:
      how = GUEST_CONVERSION_REGULAR;
      refusal = ConvertRegular(accounts, guest, request.convert_guest_user_pass(), hash);
      break;
    case ConvertGuestRequest::kConvertGuestFacebook:
      how = GUEST_CONVERSION_FACEBOOK;
      refusal = ConvertElsewhere(accounts, guest, "facebook", request.convert_guest_facebook().token(),
                                 "already connected", request.convert_guest_facebook().name());
      break;
    case ConvertGuestRequest::kConvertGuestGoogle:
      how = GUEST_CONVERSION_GOOGLE;
      refusal = ConvertElsewhere(accounts, guest, "google", request.convert_guest_google().token(), "already used",
                                 NameInToken(request.convert_guest_google().token()));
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
  std::optional<int64_t> OwnerOf(const std::string& token) {
    const auto known = m_database.Ask("SELECT account FROM recoveries WHERE digest = ?", {Passwords::Digest(token)});
    return known.empty() ? std::nullopt : std::optional(known.front().Int(0));
  }
  // Whose it is, once; their other links end with it.
  std::optional<int64_t> Take(const std::string& token) {
    const auto taken = m_database.Ask(
        "DELETE FROM recoveries WHERE account = (SELECT account FROM recoveries WHERE digest = ?) "
        "RETURNING account",
        {Passwords::Digest(token)});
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

  const auto hashNew = [&portal](const Caller&, const RegisterRequest& request) {
    return FaultIn(portal.Get<Accounts>(), request) ? Portal::Work() : Hash(portal, request.password());
  };
  portal.OnPrepared<rpc::Register::Register>(
      hashNew, [&portal](const Caller&, const RegisterRequest& request, const std::string& hash) {
        return Register(portal, request, hash);
      });
  const auto hashConverted = [&portal](const Caller& caller, const ConvertGuestRequest& request) {
    const auto& to = request.convert_guest_user_pass();
    const bool isSound = request.has_convert_guest_user_pass() && portal.Get<Accounts>().Of(caller) &&
                         !FaultIn(portal.Get<Accounts>(), to.new_username(), to.new_password(), to.email());
    return isSound ? Hash(portal, to.new_password()) : Portal::Work();
  };
  portal.Get<Once>();
  portal.OnPrepared<rpc::Register::ConvertGuest>(
      hashConverted, [&portal](const Caller& caller, const ConvertGuestRequest& request, const std::string& hash) {
        return AnswerOnce<ConvertGuestResponse>(
            portal, caller, [&](const Account& who) { return Convert(portal, who, request, hash); });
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
  const auto hashReset = [&portal](const Caller&, const ResetPasswordRequest& request) {
    const bool isSound = IsPassword(request.new_password()) && portal.Get<Recoveries>().OwnerOf(request.token());
    return isSound ? Hash(portal, request.new_password()) : Portal::Work();
  };
  portal.OnPrepared<rpc::PasswordRecovery::ResetPassword>(
      hashReset,
      [&portal](const Caller&, const ResetPasswordRequest& request,
                const std::string& hash) -> Answer<ResetPasswordResponse> {
        if (!IsPassword(request.new_password())) return Refuse(ERROR_CODE_INVALID_PASSWORD);
        const auto owner = portal.Get<Recoveries>().Take(request.token());
        if (!owner) return Refuse(ERROR_CODE_INVALID_TOKEN);
        auto& accounts = portal.Get<Accounts>();
        accounts.SetPasswordHash(*owner, hash);
        accounts.SignOutEverywhere(*owner);  // somebody may have known the old one
        ResetPasswordResponse answer;
        answer.set_user_name(accounts.Find(*owner)->Username);
        return answer;
      });
});

}  // namespace
}  // namespace localportal
