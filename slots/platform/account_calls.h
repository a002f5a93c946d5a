#pragma once
#include "slots/platform/gift_calls.h"
#include "slots/platform/shop_calls.h"

// The player's account on the platform.
namespace slots {

struct GetConfiguration {
  static constexpr const char* Path = "/Config/GetConfiguration/";
  engine::WebPairs Fields(const Session& who) const { return who.And(); }
  struct Answer {
    struct Locale {
      std::string LocaleName, ISOCode;
      FIELDS(LocaleName, ISOCode)
    };
    struct VIPLevel {
      std::string LevelName;
      int32_t LevelOrdinal = 0;
      double LevelMultiplier = 0;
      FIELDS(LevelName, LevelOrdinal, LevelMultiplier)
    };
    std::vector<int64_t> AllowedLineBets;
    int32_t XPFactor = 0;
    std::string CurrentSystemVersion;
    int32_t UpgradeStatus = 0;
    std::string MobileUpgradeUrl;
    bool IsShareEnabled = false, IsUserNotificationsEnabled = false;
    std::vector<Locale> SupportedLocales;
    bool IsLogEnabled = false;
    std::vector<std::string> PaymentCodes;
    std::vector<VIPLevel> VIPLevels;
    std::string CDNHost;
    int32_t MobileClearAssetCode = 0;
    std::string AnalyticsId;
    FIELDS(AllowedLineBets, XPFactor, CurrentSystemVersion, UpgradeStatus, MobileUpgradeUrl, IsShareEnabled,
           IsUserNotificationsEnabled, SupportedLocales, IsLogEnabled, PaymentCodes, VIPLevels, CDNHost,
           MobileClearAssetCode, AnalyticsId)
  };
};

struct GetLocaleTexts {
  static constexpr const char* Path = "/Localization/GetLocaleTexts/";
  engine::WebPairs Fields(const Session& who) const { return who.Only(); }
  struct Answer {
    struct Text {
      std::string TextId;
      int32_t MachineId = 0;  // its GameId; -1 for what all machines share
      std::string Text;
      FIELDS(TextId, MachineId, Text)
    };
    std::optional<std::vector<Text>> Strings;
    FIELDS(Strings)
  };
};
struct ChangeBrandUserLocale {
  static constexpr const char* Path = "/Account/ChangeBrandUserLocale/";
  std::string locale;  // "es-ES"
  engine::WebPairs Fields(const Session& who) const { return who.And({{"locale", locale}}); }
  using Answer = Done;
};

struct GetBrandUserInfo {
  static constexpr const char* Path = "/Account/GetBrandUserInfo/";
  engine::WebPairs Fields(const Session& who) const { return who.Only({{"triggeredFrom", "1"}}); }
  using Answer = login::GetBrandUserInfoResponse;
};
struct GetBrandUserVIPInfo {
  static constexpr const char* Path = "/Account/GetBrandUserVIPInfo/";
  engine::WebPairs Fields(const Session& who) const { return who.Only(); }
  struct Answer {
    int32_t CurrentLevelOrdinal = 0, NextLevelOrdinal = 0;
    double CurrentLevelRequiredLP = 0, NextLevelRequiredLP = 0, CurrentLoyaltyPoints = 0;
    FIELDS(CurrentLevelOrdinal, NextLevelOrdinal, CurrentLevelRequiredLP, NextLevelRequiredLP, CurrentLoyaltyPoints)
  };
};

// All that a player finds when they come, at once.
struct GetBrandUserLoginInformation {
  static constexpr const char* Path = "/SlotServer/GetBrandUserLoginInformation/";
  std::string locale;
  engine::WebPairs Fields(const Session& who) const { return who.Only({{"locale", locale}}); }
  struct Answer {
    std::optional<GetConfiguration::Answer> Configresult;
    std::optional<GetLocaleTexts::Answer> resultLocales;
    std::optional<login::GetBrandUserInfoResponse> UserInfo;
    std::optional<GetBrandUserVIPInfo::Answer> UserVipInfo;
    std::optional<GetActiveGifts::Answer> ActiveGifts;
    std::optional<GetLobby::Answer> LobbyData;
    std::optional<JackpotsNow> JackpotResponse;
    std::optional<GetUserNotificationInfo::Answer> UserNotifications;
    FIELDS(Configresult, resultLocales, UserInfo, UserVipInfo, ActiveGifts, LobbyData, JackpotResponse,
           UserNotifications)
  };
};

struct CloseGame {  // the app sleeps, or ends
  static constexpr const char* Path = "/Account/CloseGame/";
  engine::WebPairs Fields(const Session& who) const { return who.Only(); }
  using Answer = Done;
};
struct UpdateClientLoadTime {
  static constexpr const char* Path = "/Account/UpdateClientLoadTime/";
  int64_t loadTime = 0;
  engine::WebPairs Fields(const Session& who) const { return who.And({{"loadTime", std::to_string(loadTime)}}); }
  using Answer = Done;
};

struct GetBrandSocialNetworkPermissions {
  static constexpr const char* Path = "/MobileSlots/login/GetBrandSocialNetworkPermissions/";
  engine::WebPairs Fields(const Session& who) const { return who.And(); }
  struct Answer {
    std::string RequiredPermissions, FacebookReadPermissions, FacebookWritePermissions;
    FIELDS(RequiredPermissions, FacebookReadPermissions, FacebookWritePermissions)
  };
};
struct MergeGuestAndFacebookAccounts {
  static constexpr const char* Path = "/MobileSlots/login/MergeGuestAndFacebookAccounts";
  std::string socialNetworkUserId, accessToken;
  engine::WebPairs Fields(const Session& who) const {
    return who.Only({{"deviceId", who.DeviceId},
                     {"deviceToken", ""},
                     {"loginPlatform", who.Platform},
                     {"brandId", who.Brand},
                     {"socialNetworkUserId", socialNetworkUserId},
                     {"accessToken", accessToken}});
  }
  struct Answer {
    std::string SessionId, ServerVersion, AppName, UserPlatform, AssetsPath, SelectedLanguage, ExternalNetworkToken;
    bool IsNewUser = false, IsTestUser = false;
    FIELDS(SessionId, ServerVersion, AppName, UserPlatform, AssetsPath, SelectedLanguage, ExternalNetworkToken,
           IsNewUser, IsTestUser)
    SECRETS(SessionId, ExternalNetworkToken)
  };
};

}  // namespace slots
