#pragma once
#include "login/klavion/klavion_service.h"
#include "slots/platform/shop_calls.h"

// What the slots' lobby and the games of other companies ask of the platform.
namespace slots {

struct QuickBuy {
  int32_t Ordinal = 0;
  std::string PaymentCode;
  int64_t CoinsValue = 0, FreeValue = 0, TotalCoins = 0;
  double FinalPrice = 0, PriceBeforeDiscount = 0;
  std::string ISOCurrencyCode;
  double DiscountPercent = 0, FreePercent = 0;
  FIELDS(Ordinal, PaymentCode, CoinsValue, FreeValue, TotalCoins, FinalPrice, PriceBeforeDiscount, ISOCurrencyCode,
         DiscountPercent, FreePercent)
};

struct GetLobby {
  static constexpr const char* Path = "/SlotServer/GetLobby/";
  engine::WebPairs Fields(const Session& who) const { return who.Only(); }

  struct Answer {
    struct Banner {
      std::string Name, ImageUrl, AssetUrl, Title1TextId, Title2TextId, Title3TextId;
      int32_t PlaceHolder = 0;
      FIELDS(Name, ImageUrl, AssetUrl, Title1TextId, Title2TextId, Title3TextId, PlaceHolder)
    };
    struct SmallMachine {
      std::string Name;
      int32_t GameId = 0, Id = 0, Ordinal = 0;
      FIELDS(Name, GameId, Id, Ordinal)
    };
    struct Personal {  // a chest that fills while the player plays; when it is full, it is for sale
      int64_t PersonalJackpotAmount = 0, MaxAmount = 0;
      PaymentOption JackpotPaymentItemData;
      FIELDS(PersonalJackpotAmount, MaxAmount, JackpotPaymentItemData)
      bool IsFull() const { return PersonalJackpotAmount >= MaxAmount; }
    };
    std::vector<login::SlotsGame> Games;
    std::vector<login::FeaturedGamesEntry> FeaturedGames;
    std::vector<std::vector<SmallMachine>> MiniGames;  // row by row
    std::vector<EventSet> EventSets;
    std::vector<int64_t> AllowedLineBets;
    std::vector<Banner> MarketingBanners;
    bool IsMarketingBannersEnabled = false;
    bool IsGiftsEnabled = true, IsTimerBonusEnabled = true, IsLeaderBoardEnabled = true;  // until it says otherwise
    std::vector<GlobalJackpot> GlobalJackpots;
    std::optional<Personal> PersonalJackpot;
    int32_t SecondsBetweenJackpotUpdate = 0;
    std::vector<std::string> SpecialEffects;
    std::vector<slots::QuickBuy> QuickBuy;
    FIELDS(Games, FeaturedGames, MiniGames, EventSets, AllowedLineBets, MarketingBanners, IsMarketingBannersEnabled,
           IsGiftsEnabled, IsTimerBonusEnabled, IsLeaderBoardEnabled, GlobalJackpots, PersonalJackpot,
           SecondsBetweenJackpotUpdate, SpecialEffects, QuickBuy)
  };
};

struct Friend {
  std::string SocialNetworkUserId, Name;
  bool GiftBackAllowed = false, IsAppUser = false;
  std::string PicUrl;
  int32_t CurrentLevel = 0;
  FIELDS(SocialNetworkUserId, Name, GiftBackAllowed, IsAppUser, PicUrl, CurrentLevel)
};
struct GetLeaderBoardInfo {
  static constexpr const char* Path = "/LeaderBoard/GetLeaderBoardInfo/";
  engine::WebPairs Fields(const Session& who) const { return who.Only(); }
  struct Answer {
    std::vector<Friend> FriendsData, GlobalsData;
    FIELDS(FriendsData, GlobalsData)
  };
};

struct JackpotsNow {
  std::vector<GlobalJackpot> jackpots;
  FIELDS(jackpots)
};
struct GetPersonalJackpotData {
  static constexpr const char* Path = "/Jackpot/GetPersonalJackpotData/";
  engine::WebPairs Fields(const Session& who) const { return who.Only(); }
  using Answer = JackpotsNow;
};
struct GetGlobalJackpotData {
  static constexpr const char* Path = "/Jackpot/GetGlobalJackpotData/";
  std::vector<int32_t> jackpotIds;  // JackpotInstanceId of those in the lobby
  engine::WebPairs Fields(const Session& who) const {
    auto fields = who.And();
    for (const int32_t id : jackpotIds) fields.emplace_back("jackpotIds", std::to_string(id));
    return fields;
  }
  using Answer = JackpotsNow;
};

struct GetUserLevelInformation {
  static constexpr const char* Path = "/kalamba/GetUserLevelInformation/";
  engine::WebPairs Fields(const Session& who) const {
    return {{"buid", who.PublicId}, {"CurrentLevel", who.LevelName}};
  }
  struct Answer {
    std::string NewLevelName;
    int64_t NewLevelReachedBonusAmount = 0, NewLevelGiftCoinsAmount = 0, NewLevelMaxBet = 0,
            NewLevelTimerBonusAmount = 0;
    double CurrentXP = 0, CurrentBalance = 0, NewLevelNextLevelRequiredXP = 0, NextLevelUpBonusAmount = 0;
    FIELDS(NewLevelName, NewLevelReachedBonusAmount, NewLevelGiftCoinsAmount, NewLevelMaxBet, NewLevelTimerBonusAmount,
           CurrentXP, CurrentBalance, NewLevelNextLevelRequiredXP, NextLevelUpBonusAmount)
  };
};

// Opens a game on another company's site for the player.
struct GetKalambaUserToken {
  static constexpr const char* Path = "/Kalamba/GetKalambaUserToken/";
  int32_t BrandGameID = 0;
  engine::WebPairs Fields(const Session& who) const {
    return {{"BUID", who.PublicId},
            {"BrandGameID", std::to_string(BrandGameID)},
            {"kalambaPlatform", who.Platform},
            {"userToken", who.Token}};
  }
  struct Answer {
    std::string Token, Expiration;
    std::vector<std::string> Metadata;
    int64_t BUID = 0;
    FIELDS(Token, Expiration, Metadata, BUID)
    SECRETS(Token)
  };
};
struct GetUserBalance {
  static constexpr const char* Path = "/kalamba/Balance?";
  static constexpr bool IsGet = true;
  std::string token;  // the other company's
  engine::WebPairs Fields(const Session& who) const { return {{"userId", who.PublicId}, {"token", token}}; }
  struct Answer {
    double balance = 0;
    FIELDS(balance)
  };
};

}  // namespace slots
