#include "login/remembered_account.h"

#include <QtCore/QDebug>

#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "engine/secrets.h"
#include "friends/facebook_friends.h"
#include "net/introduction.h"
#include "profile/user_session_data.h"

namespace login {

using core::PlayerPrefService;
using profile::UserSessionData;
using Keys = core::PlayerPrefUtils;

bool RememberedAccount::IsLogged() const { return Get<PlayerPrefService>().GetInt(Keys::IsLoggedKey) == 1; }

void RememberedAccount::SetLogged(bool isLogged) {
  auto& preferences = Get<PlayerPrefService>();
  preferences.SetInt(Keys::IsLoggedKey, isLogged);
  preferences.Save();
}

RememberedAccount::Account RememberedAccount::Read() const {
  const auto& preferences = Get<PlayerPrefService>();
  const auto type = preferences.GetString(Keys::LoginTypeKey);
  if (type == UserSessionData::LOGINTYPE_GUEST) {
    const auto guest = net::GetGuestCredentials(Get<engine::Device>().Id());
    return {.Type = type, .Username = guest.Username, .Password = guest.Password, .UserId = {}, .Email = {}};
  }
  return {.Type = type,
          .Username = preferences.GetString(Keys::UserNameKey),
          .Password = preferences.GetString(Keys::PasswordKey),
          .UserId = preferences.GetString(Keys::UserIdUpperCaseKey),
          .Email = preferences.GetString(Keys::EmailKey)};
}

void RememberedAccount::Store(const Account& account) {
  auto& preferences = Get<PlayerPrefService>();
  SetType(account.Type);
  preferences.SetString(Keys::UserNameKey, account.Username);
  preferences.SetString(Keys::LastUserNameKey, account.Username);
  preferences.SetString(Keys::PasswordKey, account.Password);
  preferences.SetString(Keys::UserIdUpperCaseKey, account.UserId);
  preferences.SetString(Keys::EmailKey, account.Email);
  if (Get<engine::Secrets>().AreKept()) preferences.DeleteKey(Keys::IsKeyringOutdatedKey);
  SetLogged(true);
}

void RememberedAccount::StoreGuest() {
  SetType(UserSessionData::LOGINTYPE_GUEST);
  SetLogged(true);
}

void RememberedAccount::Forget() {
  auto& preferences = Get<PlayerPrefService>();
  const bool isGuest = preferences.GetString(Keys::LoginTypeKey) == UserSessionData::LOGINTYPE_GUEST;
  for (const char* key : {Keys::LoginTypeKey, Keys::KeptLoginTypeKey}) preferences.DeleteKey(key);
  if (!isGuest) ForgetOwnAccount();
  SetLogged(false);
}

void RememberedAccount::ForgetOwnAccount() {
  auto& preferences = Get<PlayerPrefService>();
  // An open keyring may have been locked since, and refuse to forget.
  if (preferences.HasKey(Keys::PasswordKey)) preferences.SetBool(Keys::IsKeyringOutdatedKey, true);
  for (const char* key : {Keys::UserNameKey, Keys::PasswordKey, Keys::UserIdUpperCaseKey, Keys::EmailKey})
    preferences.DeleteKey(key);
}

RememberedAccount::Account RememberedAccount::Chosen() const {
  const auto& preferences = Get<PlayerPrefService>();
  // With the id of another company's account there, it is that one's token.
  if (!preferences.GetString(Keys::UserIdUpperCaseKey).empty()) return {};
  return {.Type = UserSessionData::LOGINTYPE_VJ,
          .Username = preferences.GetString(Keys::UserNameKey),
          .Password = preferences.GetString(Keys::PasswordKey),
          .UserId = {},
          .Email = {}};
}

std::string RememberedAccount::LastName() const { return Get<PlayerPrefService>().GetString(Keys::LastUserNameKey); }

void RememberedAccount::ForgetPassword() {
  Get<PlayerPrefService>().DeleteKey(Keys::PasswordKey);
  SetLogged(false);
}

void RememberedAccount::AgreeWithKeyring() {
  auto& preferences = Get<PlayerPrefService>();
  if (preferences.GetBool(Keys::IsKeyringOutdatedKey) && Get<engine::Secrets>().AreKept()) ForgetOwnAccount();
  if (HasEverSignedIn() || IsLogged() || !preferences.HasKey(Keys::KeptLoginTypeKey)) return;
  qWarning("The preferences know nobody, but the keyring does");
  SetType(preferences.GetString(Keys::KeptLoginTypeKey));
  SetLogged(true);
}

void RememberedAccount::SetType(const std::string& type) {
  auto& preferences = Get<PlayerPrefService>();
  preferences.SetString(Keys::HasPreferencesKey, {});
  preferences.SetString(Keys::LoginTypeKey, type);
  preferences.SetString(Keys::KeptLoginTypeKey, type);
  if (type != UserSessionData::LOGINTYPE_FB) friends::FacebookFriends::Forget();  // they were somebody else's
}

bool RememberedAccount::HasEverSignedIn() const { return Get<PlayerPrefService>().HasKey(Keys::HasPreferencesKey); }

void RememberedAccount::BeginAnew() {
  auto& preferences = Get<PlayerPrefService>();
  preferences.SetInt("FTUE", 0);
  preferences.SetInt("last_bonus_collected", 0);
  preferences.Save();
}

}  // namespace login
