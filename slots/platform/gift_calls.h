#pragma once
#include "slots/platform/lobby_calls.h"

// Gifts, bonuses and coupons.
namespace slots {

struct Gift {
  int64_t ActiveGiftId = 0;
  std::string Value;  // chips, or free spins
  int32_t GiftType = 0, MinutesToExpire = 0;
  int64_t SenderSocialNetworkId = 0;
  std::string SenderFirstName, SenderLastName;
  bool IsGiftBackAllowed = false;
  std::string SenderPicUrl;
  FIELDS(ActiveGiftId, Value, GiftType, MinutesToExpire, SenderSocialNetworkId, SenderFirstName, SenderLastName,
         IsGiftBackAllowed, SenderPicUrl)
};
struct GetActiveGifts {
  static constexpr const char* Path = "/Gift/GetActiveGifts?";
  static constexpr bool IsGet = true;
  engine::WebPairs Fields(const Session& who) const { return who.And(); }
  struct Answer {
    std::vector<Gift> ActiveGifts, FreeSpinsGifts;
    FIELDS(ActiveGifts, FreeSpinsGifts)
  };
};

struct CollectGifts {
  static constexpr const char* Path = "/Gift/CollectGifts/";
  std::vector<int64_t> collectedGiftIds;
  engine::WebPairs Fields(const Session& who) const {
    auto fields = who.And();
    for (const int64_t id : collectedGiftIds) fields.emplace_back("collectedGiftIds", std::to_string(id));
    return fields;
  }
  struct Answer {
    std::vector<int64_t> CollectedGiftIds, expiredGiftIds;
    int64_t UpdatedBalance = 0;
    FIELDS(CollectedGiftIds, expiredGiftIds, UpdatedBalance)
  };
};
// Takes a gift of free spins to a machine, which then begins them.
struct CollectFreeSpinsGift {
  static constexpr const char* Path = "/Gift/CollectFreeSpinsGift/";
  int64_t GiftId = 0;
  int32_t BrandGameId = 0;  // the machine's ID
  engine::WebPairs Fields(const Session& who) const {
    return who.And(
        {{"Giftid", std::to_string(GiftId)}, {"Metadata", R"({"BrandGameId":)" + std::to_string(BrandGameId) + "}"}});
  }
  using Answer = CollectGifts::Answer;
};

struct SendGifts {
  static constexpr const char* Path = "/Gift/SendGifts/";
  std::string socialNetworkGiftRequestId;
  std::vector<std::string> receivingUserSocialIds;
  int32_t giftOrigin = 0, giftType = 0;
  engine::WebPairs Fields(const Session& who) const;
  struct Answer {
    std::optional<std::vector<std::string>> GiftedUsers;  // each entry may name several, with commas between them
    std::vector<std::string> RejectedUsers;
    FIELDS(GiftedUsers, RejectedUsers)
  };
};
struct GetExcludedFriendsList {  // who may get no gift now
  static constexpr const char* Path = "/Gift/GetExcludedFriendsList/?";
  static constexpr bool IsGet = true;
  engine::WebPairs Fields(const Session& who) const { return {{"ver", who.Version}, {"sessionid", who.Id}}; }
  struct Answer {
    std::vector<std::string> GiftedUsers;
    FIELDS(GiftedUsers)
  };
};
struct GetFriendsList {
  static constexpr const char* Path = "/Gift/GetFriendsList/";
  engine::WebPairs Fields(const Session& who) const { return who.And(); }
  struct Answer {
    std::vector<Friend> FriendsData;
    FIELDS(FriendsData)
  };
};

struct CollectTimerBonus {
  static constexpr const char* Path = "/Incentives/CollectTimerBonus/";
  engine::WebPairs Fields(const Session& who) const { return who.And(); }
  struct Answer {
    int32_t SecondsRemainingToCollectTimerBonus = 0;
    int64_t BonusAmount = 0, UpdatedBalance = 0;
    FIELDS(SecondsRemainingToCollectTimerBonus, BonusAmount, UpdatedBalance)
  };
};
struct ProcessDailyBonus {
  static constexpr const char* Path = "/Incentives/ProcessDailyBonus/";
  engine::WebPairs Fields(const Session& who) const { return who.And(); }
  struct Answer {
    int64_t AmountWon = 0, Balance = 0;
    FIELDS(AmountWon, Balance)
  };
};
struct ClaimBonus {
  static constexpr const char* Path = "/Incentives/ClaimBonus/";
  int32_t notificationId = 0;
  engine::WebPairs Fields(const Session& who) const {
    return who.And({{"notificationId", std::to_string(notificationId)}});
  }
  struct Answer {
    int64_t CurrentBalance = 0;
    FIELDS(CurrentBalance)
  };
};

struct Coupon {
  int64_t CouponCode = 0, CouponCapacity = 0, CouponValue = 0;
  FIELDS(CouponCode, CouponCapacity, CouponValue)
};
struct GenerateCoupon {
  static constexpr const char* Path = "/Coupon/GenerateCoupon/";
  int32_t couponType = 0;
  engine::WebPairs Fields(const Session& who) const { return who.Only({{"couponType", std::to_string(couponType)}}); }
  using Answer = Coupon;
};
struct GetCouponData {
  static constexpr const char* Path = "/Coupon/GetCouponData/";
  std::string cc;  // its code
  engine::WebPairs Fields(const Session& who) const { return who.Only({{"cc", cc}}); }
  using Answer = Coupon;
};
struct RedeemCoupon {
  static constexpr const char* Path = "/Coupon/RedeemCoupon/";
  std::string cc;
  int32_t type = 0;
  std::string metaData;
  engine::WebPairs Fields(const Session& who) const {
    return who.Only({{"cc", cc}, {"type", std::to_string(type)}, {"metaData", metaData}});
  }
  struct Answer {
    int32_t RedeemResult = 0;
    int64_t UpdatedBalance = 0, CouponValue = 0;
    FIELDS(RedeemResult, UpdatedBalance, CouponValue)
  };
};

}  // namespace slots
