#pragma once
#include "slots/platform/calls.h"

// Purchases, and notices to the player.
namespace slots {

struct MobileIAP {  // a package that a store sells
  int32_t VipLevel = 0;
  std::string PaymentCode;  // the store's name for it
  int64_t CoinsValue = 0, FreeCoins = 0, LoyaltyPoints = 0;
  bool Enabled = false;
  std::string Version;
  FIELDS(VipLevel, PaymentCode, CoinsValue, FreeCoins, LoyaltyPoints, Enabled, Version)
  int64_t Coins() const { return CoinsValue + FreeCoins + LoyaltyPoints; }
};
struct GetUsersPaymentsFromStore {
  static constexpr const char* Path = "/Mobile/MobilePayments/GetUsersPaymentsFromStore/";
  engine::WebPairs Fields(const Session& who) const { return {{"userId", who.UserId}, {"sessionid", who.Id}}; }
  struct Answer {
    std::vector<MobileIAP> MobileIAPList;
    FIELDS(MobileIAPList)
  };
};
struct ReportPurchase {
  static constexpr const char* Path = "/Mobile/MobilePayments/UpdateBalance/";
  std::string token, ExternalTransactionId;
  engine::WebPairs Fields(const Session& who) const {
    return {{"token", token}, {"ExternalTransactionId", ExternalTransactionId}, {"sessionid", who.Id}};
  }
  using Answer = Done;
};

// Free spins for chips, bought in the shop or beside the reels.
struct BuyFreeSpins {
  static constexpr const char* Path = "/SlotServer/BuyFreeSpins/";
  int32_t freeSpinsCount = 0;
  int64_t freeSpinsCost = 0, betPerLine = 0;
  int32_t brandGameId = 0, betAmountIndex = 0;
  engine::WebPairs Fields(const Session& who) const {
    return who.And({{"freeSpinsCount", std::to_string(freeSpinsCount)},
                    {"freeSpinsCost", std::to_string(freeSpinsCost)},
                    {"betPerLine", std::to_string(betPerLine)},
                    {"brandGameId", std::to_string(brandGameId)},
                    {"betAmountIndex", std::to_string(betAmountIndex)}});
  }
  struct Answer {
    int32_t FreeSpinsCount = 0;
    int64_t UpdatedBalance = 0;
    FIELDS(FreeSpinsCount, UpdatedBalance)
  };
};
struct BuyInGameFreeSpins : BuyFreeSpins {
  static constexpr const char* Path = "/SlotServer/BuyInGameFreeSpins/";
};

struct PaymentOption {
  int32_t Ordinal = 0;
  std::string PaymentCode;
  int64_t CoinsValue = 0, FreeCoins = 0, TotalCoins = 0;
  double FinalPrice = 0, PriceBeforeDiscount = 0;
  std::string ISOCurrencyCode;
  double DiscountPercent = 0, FreePercent = 0;
  FIELDS(Ordinal, PaymentCode, CoinsValue, FreeCoins, TotalCoins, FinalPrice, PriceBeforeDiscount, ISOCurrencyCode,
         DiscountPercent, FreePercent)
};
struct UserNotification {
  int32_t Type = 0;
  std::string PaymentLayoutType;
  int32_t Ordinal = 0;
  std::string ActiveFrom, ActiveTo;
  int32_t ActiveNotificationTargetId = 0;
  std::string Name, AssetsPath, OverrideAssetsPath, Text, BackgroundURL, CloseButtonURL, CloseOverButtonUrl,
      CloseDisabledButtonUrl, ActionUrl, ActionOverUrl, ActionDisabledButtonURL;
  int32_t TagPriority = 0;
  std::vector<int32_t> TriggerTypes;
  std::vector<PaymentOption> PaymentDataList;
  int32_t MinutesToShow = 0, MinutesToReDisplay = 0;
  bool IsCouponAllowed = false;
  FIELDS(Type, PaymentLayoutType, Ordinal, ActiveFrom, ActiveTo, ActiveNotificationTargetId, Name, AssetsPath,
         OverrideAssetsPath, Text, BackgroundURL, CloseButtonURL, CloseOverButtonUrl, CloseDisabledButtonUrl, ActionUrl,
         ActionOverUrl, ActionDisabledButtonURL, TagPriority, TriggerTypes, PaymentDataList, MinutesToShow,
         MinutesToReDisplay, IsCouponAllowed)
};
struct GetUserNotificationInfo {
  static constexpr const char* Path = "/UserNotifications/GetUserNotificationInfo/";
  enum Trigger { Usual = 1, NotificationBuyButton = 6 };
  int32_t notificationsTriggerIds = Usual, platform = 3;
  std::string couponCode;
  engine::WebPairs Fields(const Session& who) const {
    return who.Only({{"notificationsTriggerIds", std::to_string(notificationsTriggerIds)},
                     {"platform", std::to_string(platform)},
                     {"couponCode", couponCode}});
  }
  struct Answer {
    std::vector<UserNotification> UserNotifications;
    FIELDS(UserNotifications)
  };
};
struct ReportNotifications {
  static constexpr const char* Path = "/UserNotifications/ReportNotifications/";
  engine::WebPairs Fields(const Session& who) const { return who.Only(); }
  using Answer = Done;
};

}  // namespace slots
