#pragma once
#include <string_view>

namespace core {

// Where a preference is kept.
enum class Kept {
  Everywhere,  // on this device, and with the account for the player's other devices
  Here,        // only on this device: it speaks of the device, of its sign-in, or of files that lie on it
  Secretly,    // only in this device's keyring, out of every log and file
};

// The preferences, one a line. One that is not listed, for example because its key has a game's id in it, is kept
// everywhere.
#define PREFERENCES(KEY)                                                   \
  /* The account that signs in by itself. A guest's name signs in alone */ \
  KEY(LoginTypeKey, "LOGIN_TYPE", Here)                                    \
  KEY(IsLoggedKey, "IS_LOGGED", Here)                                      \
  KEY(HasPreferencesKey, "HAS_PREFERENCES", Here)                          \
  KEY(LastPlayerKey, "LAST_PLAYER", Here)                                  \
  KEY(UserNameKey, "USERNAME", Secretly)                                   \
  KEY(LastUserNameKey, "LASTUSERNAME", Secretly)                           \
  KEY(PasswordKey, "PASSWORD", Secretly)                                   \
  KEY(EmailKey, "EMAIL", Secretly)                                         \
  KEY(UserIdUpperCaseKey, "USERID", Here)                                  \
  KEY(AppleUserIdKey, "AppleUserId", Secretly)                             \
  KEY(AccessTokenKey, "access_token", Secretly)                            \
  KEY(UserIdKey, "user_id", Here)                                          \
  /* Who plays here, also if the rest is lost; who may be made */          \
  KEY(KeptLoginTypeKey, "KEPT_LOGIN_TYPE", Secretly)                       \
  KEY(AskedAccountsKey, "ASKED_ACCOUNTS", Secretly)                        \
  /* Somebody has signed out whom a closed keyring may still know */       \
  KEY(IsKeyringOutdatedKey, "KEYRING_OUTDATED", Here)                      \
  /* Comes just before its player has signed in */                         \
  KEY(FacebookFriendsKey, "FacebookFriends", Here)                         \
  /* This device and what lies on it */                                    \
  KEY(InstallTimeKey, "INSTALL_TIME", Here)                                \
  KEY(ACMUpdatedKey, "ACM_UPDATED", Here)                                  \
  KEY(CacheKey, "Cache", Here)                                             \
  KEY(ResApiAppVersionKey, "RESAPI_APP_VERSION", Here)                     \
  KEY(EnvChangedKey, "env_changed", Here)                                  \
  KEY(EnvBingoChangedKey, "env_Bingo_changed", Here)                       \
  KEY(WebAutoRefreshingKey, "WebAutoRefreshing", Here)                     \
  /* The debug tools, on this device */                                    \
  KEY(DebugModeKey, "DEBUG_MODE_ENABLED", Here)                            \
  KEY(AdsDebugPanelKey, "SHOW_ADS_DEBUG_PANEL", Here)                      \
  KEY(DebugToolsUserIdKey, "DEBUG_TOOLS_USER_ID", Here)                    \
  KEY(DebugToolsAdIdKey, "DEBUG_TOOLS_AD_ID", Here)                        \
  /* The player */                                                         \
  KEY(LanguageKey, "LANGUAGE", Everywhere)                                 \
  KEY(SoundKey, "Sound", Everywhere)                                       \
  KEY(ClientSessionsKey, "CLIENT_SESSIONS", Everywhere)                    \
  KEY(DateFirstSessionKey, "DATE_FIRST_SESSION", Everywhere)               \
  KEY(LastPlayedGamesKey, "lastplayedgames", Everywhere)                   \
  KEY(InvisibleModeKey, "INVISIBLE_MODE_KEY", Everywhere)                  \
  KEY(PlayerWinKey, "PLAYER_WIN", Everywhere)                              \
  KEY(RateShownAmountKey, "rate_shown_amount", Everywhere)                 \
  KEY(PixelRatioKey, "PIXEL_RATIO", Everywhere)                            \
  KEY(RotateBetPanelKey, "RotateBetPanel", Everywhere)                     \
  /* The table that the player sits at */                                  \
  KEY(InGameFlagKey, "InGameFlag", Everywhere)                             \
  KEY(ReconnectGroupIdKey, "GroupId", Everywhere)                          \
  KEY(ReconnectPresetIdKey, "PresetId", Everywhere)                        \
  KEY(ReconnectTimeKey, "ReconnectTime", Everywhere)

// The preferences' keys: `Get<PlayerPrefService>().GetString(PlayerPrefUtils::LanguageKey)`.
struct PlayerPrefUtils {
#define KEY(name, text, kept) static constexpr const char* name = text;
  PREFERENCES(KEY)
#undef KEY

  struct Preference {
    std::string_view Key;
    Kept Where;
  };
#define KEY(name, text, kept) {text, Kept::kept},
  static constexpr Preference All[] = {PREFERENCES(KEY)};
#undef KEY

  static constexpr Kept HowKept(std::string_view key) {
    for (const auto& preference : All)
      if (preference.Key == key) return preference.Where;
    return Kept::Everywhere;
  }
  // Whether it stays on this device when somebody else signs in. They find language, sound and the first session as the
  // last one left them; a table for one and the people met are kept under their player's name.
  static constexpr bool OutlastsPlayer(std::string_view key) {
    const bool isOwnTable = key.starts_with(ReconnectGroupIdKey) && key != ReconnectGroupIdKey;  // GroupIdjokerpoker7
    return isOwnTable || key.starts_with("RecentlyPlayedWith_") || key == LanguageKey || key == SoundKey ||
           key == ClientSessionsKey || key == DateFirstSessionKey || key.starts_with("HAS_D");  // HAS_D7_RETENTION
  }
};
#undef PREFERENCES

}  // namespace core
