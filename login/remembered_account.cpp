#include "login/remembered_account.h"

#include "engine/device.h"
#include "engine/preferences.h"
#include "engine/secrets.h"
#include "net/introduction.h"
#include "profile/user_session_data.h"

namespace login {
namespace {

constexpr const char *IsLoggedKey = "IS_LOGGED", *HasPreferencesKey = "HAS_PREFERENCES", *LoginTypeKey = "LOGIN_TYPE",
                     *UserIdKey = "USERID";
// A guest's name signs in alone, so names are secrets too.
constexpr const char *UserNameKey = "USERNAME", *LastUserNameKey = "LASTUSERNAME", *PasswordKey = "PASSWORD",
                     *EmailKey = "EMAIL";

}  // namespace

bool RememberedAccount::IsLogged() const { return Get<engine::Preferences>().GetInt(IsLoggedKey) == 1; }

void RememberedAccount::SetLogged(bool isLogged) {
  auto& preferences = Get<engine::Preferences>();
  preferences.SetInt(IsLoggedKey, isLogged);
  preferences.Save();
}

RememberedAccount::Account RememberedAccount::Read() const {
  const auto& preferences = Get<engine::Preferences>();
  const auto& secrets = Get<engine::Secrets>();
  return {.Type = preferences.GetString(LoginTypeKey),
          .Username = secrets.Get(UserNameKey),
          .Password = secrets.Get(PasswordKey),
          .UserId = preferences.GetString(UserIdKey),
          .Email = secrets.Get(EmailKey)};
}

void RememberedAccount::Store(const Account& account) {
  auto& preferences = Get<engine::Preferences>();
  preferences.SetString(HasPreferencesKey, {});
  preferences.SetString(LoginTypeKey, account.Type);
  preferences.SetString(UserIdKey, account.UserId);
  auto& secrets = Get<engine::Secrets>();
  secrets.Set(UserNameKey, account.Username);
  secrets.Set(LastUserNameKey, account.Username);
  secrets.Set(PasswordKey, account.Password);
  secrets.Set(EmailKey, account.Email);
  SetLogged(true);
}

void RememberedAccount::StoreGuest() {
  const auto guest = net::GetGuestCredentials(Get<engine::Device>().Id());
  Store({.Type = profile::UserSessionData::LOGINTYPE_GUEST, .Username = guest.Username, .Password = guest.Password});
}

void RememberedAccount::Forget() {
  auto& preferences = Get<engine::Preferences>();
  preferences.Delete(LoginTypeKey);
  preferences.Delete(UserIdKey);
  auto& secrets = Get<engine::Secrets>();
  for (const char* key : {UserNameKey, PasswordKey, EmailKey}) secrets.Delete(key);
  SetLogged(false);
}

bool RememberedAccount::HasEverSignedIn() const { return Get<engine::Preferences>().Has(HasPreferencesKey); }

void RememberedAccount::BeginAnew() {
  auto& preferences = Get<engine::Preferences>();
  preferences.SetInt("FTUE", 0);
  preferences.SetInt("last_bonus_collected", 0);
  preferences.Save();
}

}  // namespace login
