#include "login/new_accounts.h"

#include <algorithm>

#include "core/storage/player_pref_service.h"
#include "login/patience.h"
#include "net/lower.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"

namespace login {

using engine::Answer, engine::Result;
using net::LoginService, net::OnConvertGuestEvent, net::OnLogin, net::OnLoginEvent;
using profile::UserSessionData;
using shell::operator""_text;

namespace {

constexpr size_t MostKept = 4;
constexpr auto AskedKey = core::PlayerPrefUtils::AskedAccountsKey;

bool IsSameAccount(const RememberedAccount::Account& one, const RememberedAccount::Account& other) {
  return one.Type == other.Type && one.Username == other.Username && one.Password == other.Password;
}
bool IsOurs(const RememberedAccount::Account& account) { return account.Type == UserSessionData::LOGINTYPE_VJ; }

bool IsSamePlayer(const RememberedAccount::Account& one, const RememberedAccount::Account& other) {
  if (one.Type != other.Type) return false;
  return IsOurs(one) ? net::Lower(one.Username) == net::Lower(other.Username) : one.UserId == other.UserId;
}

void EnterAs(const RememberedAccount::Account& account, LoginService::Reply reply) {
  auto& login = engine::App::Current().Get<LoginService>();
  if (account.Type == UserSessionData::LOGINTYPE_FB)
    return login.LoginFacebook(account.UserId, account.Username, account.Password, std::move(reply));
  if (account.Type == UserSessionData::LOGINTYPE_GO) return login.LoginGoogle(account.Password, std::move(reply));
  if (account.Type == UserSessionData::LOGINTYPE_AP)
    return login.LoginApple(account.UserId, account.Password, std::move(reply));
  login.LoginVeltrajuegos(net::Lower(account.Username), account.Password, std::move(reply));
}

}  // namespace

engine::Routine NewAccounts::Convert(Account account, std::function<void(Converted)> ask, Converted reply) {
  const Account wished = account;
  const std::string guest = Get<net::SessionService>().UserId();
  const bool mayBeMade = !Read().empty();
  const bool wasAsked = Keep(account, guest);
  Result<OnConvertGuestEvent> answer =
      co_await Answer<OnConvertGuestEvent>([&](const auto& converted) { ask(converted); });
  const bool isUnclear = !answer && (answer.MayHaveHappened || mayBeMade);
  if (isUnclear) {
    const std::vector<Asked> all = Read();
    for (const Asked& asked : all) {
      if (!IsOurs(asked.Wanted)) continue;
      const Result<std::string> owner = co_await Answer<std::string>([&](const auto& whose) {
        Get<LoginService>().AskWhose(net::Lower(asked.Wanted.Username), asked.Wanted.Password, whose);
      });
      if (!owner || owner.Data != guest) continue;
      account = asked.Wanted;
      answer = Result<OnConvertGuestEvent>::Success({.Result = true, .Error = {}});
      break;
    }
  }
  if (answer) {
    Write({});
    const bool isLate = reply.IsGivenUp();
    // Somebody else may have signed in meanwhile.
    if (Get<net::SessionService>().UserId() == guest) {
      Get<RememberedAccount>().Store(account);
      OnConverted();
    }
    if (isLate || !IsSameAccount(account, wished)) Tell(account, wished);
  } else if (!answer.MayHaveHappened && !wasAsked) {
    Drop(account);
  }
  reply(answer);
}

engine::Routine NewAccounts::Register(Account account, std::string email, bool gdpr, LoginService::Reply reply) {
  const bool wasAsked = Keep(account, {});
  std::vector<Account> wishes = {account};  // the account may have been made with an earlier password
  for (const Asked& asked : Read())
    if (IsSamePlayer(asked.Wanted, account) && !IsSameAccount(asked.Wanted, account)) wishes.push_back(asked.Wanted);
  const bool mayBeMade = wasAsked || wishes.size() > 1;
  auto& patience = Get<Patience>();
  OnLogin answer = co_await Answer<OnLoginEvent>([&](const auto& registered) {
    Get<net::RegisterService>().Register(account.Username, account.Password, email, gdpr, patience.Limit(registered));
  });
  if (!answer && answer.Code != engine::Status::DeadlineExceeded && (answer.MayHaveHappened || mayBeMade)) {
    for (const Account& wish : wishes) {
      OnLogin entered = co_await Answer<OnLoginEvent>([&](const auto& found) { EnterAs(wish, patience.Limit(found)); });
      if (!entered) continue;
      answer = std::move(entered);
      answer.Data.IsNewUser = true;
      if (!IsSameAccount(wish, account)) Tell(wish, account);
      break;
    }
  }
  if (answer)
    Forget(account);
  else if (!answer.MayHaveHappened && !wasAsked)
    Drop(account);
  reply(answer);
}

engine::Routine NewAccounts::Recover(bool isNewGuest, LoginService::Reply reply) {
  const std::vector<Asked> all = Read();
  for (const Asked& asked : all) {
    // While the guest is still there, only who was to become of it counts, and only the portal's own accounts can be
    // asked for without making one.
    if (!isNewGuest && (asked.GuestId.empty() || !IsOurs(asked.Wanted))) continue;
    const OnLogin answer =
        co_await Answer<OnLoginEvent>([&](const auto& found) { EnterAs(asked.Wanted, Get<Patience>().Limit(found)); });
    if (!answer) continue;
    Get<RememberedAccount>().Store(asked.Wanted);
    Tell(asked.Wanted, asked.Wanted);
    Write({});
    reply(answer);
    co_return;
  }
  reply.Fail(engine::Status::NotFound, "no new account");
}

std::vector<NewAccounts::Asked> NewAccounts::Read() const {
  std::vector<Asked> all;
  if (const auto text = Get<core::PlayerPrefService>().GetString(AskedKey); !text.empty()) core::FromJson(text, all);
  return all;
}

void NewAccounts::Write(const std::vector<Asked>& all) {
  auto& preferences = Get<core::PlayerPrefService>();
  all.empty() ? preferences.DeleteKey(AskedKey) : preferences.SetString(AskedKey, core::ToJson(all));
}

bool NewAccounts::Keep(const Account& account, const std::string& guestId) {
  auto all = Read();
  const bool wasAsked = std::erase_if(all, [&](const Asked& one) { return IsSameAccount(one.Wanted, account); }) > 0;
  all.insert(all.begin(), {account, guestId});
  if (all.size() > MostKept) all.resize(MostKept);
  Write(all);
  return wasAsked;
}

void NewAccounts::Drop(const Account& account) {
  auto all = Read();
  std::erase_if(all, [&](const Asked& one) { return IsSameAccount(one.Wanted, account); });
  Write(all);
}

void NewAccounts::Forget(const Account& player) {
  auto all = Read();
  if (std::erase_if(all, [&](const Asked& one) { return IsSamePlayer(one.Wanted, player); }) > 0) Write(all);
}

void NewAccounts::Tell(const Account& account, const Account& wished) {
  const bool isWished = IsSameAccount(account, wished);
  shell::Toast(isWished ? "NEW_ACCOUNT_FOUND"_text : "FIRST_PASSWORD_HOLDS"_text, true, account.Username);
}

}  // namespace login
