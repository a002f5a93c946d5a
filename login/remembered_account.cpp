#include "login/remembered_account.h"

#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "net/introduction.h"
#include "profile/user_session_data.h"

namespace login {

using core::PlayerPrefService;
using Keys = core::PlayerPrefUtils;

bool RememberedAccount::IsLogged() const { return Get<PlayerPrefService>().GetInt(Keys::IsLoggedKey) == 1; }

void RememberedAccount::SetLogged(bool isLogged) {
  auto& preferences = Get<PlayerPrefService>();
  preferences.SetInt(Keys::IsLoggedKey, isLogged);
  preferences.Save();
}

RememberedAccount::Account RememberedAccount::Read() const {
  const auto& preferences = Get<PlayerPrefService>();
  return {.Type = preferences.GetString(Keys::LoginTypeKey),
          .Username = preferences.GetString(Keys::UserNameKey),
          .Password = preferences.GetString(Keys::PasswordKey),
          .UserId = preferences.GetString(Keys::UserIdUpperCaseKey),
          .Email = preferences.GetString(Keys::EmailKey)};
}

void RememberedAccount::Store(const Account& account) {
  auto& preferences = Get<PlayerPrefService>();
  preferences.SetString(Keys::HasPreferencesKey, {});
  preferences.SetString(Keys::LoginTypeKey, account.Type);
  preferences.SetString(Keys::UserNameKey, account.Username);
  preferences.SetString(Keys::LastUserNameKey, account.Username);
  preferences.SetString(Keys::PasswordKey, account.Password);
  preferences.SetString(Keys::UserIdUpperCaseKey, account.UserId);
  preferences.SetString(Keys::EmailKey, account.Email);
  SetLogged(true);
}

void RememberedAccount::StoreGuest() {
  const auto guest = net::GetGuestCredentials(Get<engine::Device>().Id());
  Store({.Type = profile::UserSessionData::LOGINTYPE_GUEST, .Username = guest.Username, .Password = guest.Password});
}

void RememberedAccount::Forget() {
  auto& preferences = Get<PlayerPrefService>();
  for (const char* key :
       {Keys::LoginTypeKey, Keys::UserNameKey, Keys::PasswordKey, Keys::UserIdUpperCaseKey, Keys::EmailKey})
    preferences.DeleteKey(key);
  SetLogged(false);
}

bool RememberedAccount::HasEverSignedIn() const { return Get<PlayerPrefService>().HasKey(Keys::HasPreferencesKey); }

void RememberedAccount::BeginAnew() {
  auto& preferences = Get<PlayerPrefService>();
  preferences.SetInt("FTUE", 0);
  preferences.SetInt("last_bonus_collected", 0);
  preferences.Save();
}

}  // namespace login
