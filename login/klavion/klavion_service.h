#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/web.h"

// The platform behind the slot games, which has accounts and a lobby of its own. It takes forms and answers in JSON.
namespace login {

// All answers hold these fields. Codes other than 0 are refusals.
struct BaseKlavionResponse {
  std::string type;  // "LoginWithUserPassword": what was asked
  std::string raw;   // the whole answer, for those who read more of it; holds secrets
  int32_t ResultCode = 0, ResultSubCode = 0;
  std::string CurrentBalance;
};

struct LoginKlavionResponse : BaseKlavionResponse {
  std::string SessionId;
  std::string ServerVersion;     // which the slot games' calls name
  std::string SelectedLanguage;  // "es-ES"
  int32_t Error = 0, InvalidJwtToken = 0;
  FIELDS(ResultCode, ResultSubCode, CurrentBalance, SessionId, ServerVersion, SelectedLanguage, Error, InvalidJwtToken)
  SECRETS(SessionId)
};

struct SlotsGame {
  int32_t ID = 0;
  std::string Name;
  bool IsOpen = false;
  int32_t Ordinal = 0;
  int32_t OpenOnLevel = 0;
  int32_t CurrentLuckyCoinsCount = 0, LuckyCoinsExpirationSeconds = 0;
  int32_t GameId = 0;
  bool AvailableForFSGifts = false, IsMission = false;
  int32_t Type = 0;
  bool IsNew = false;
  std::string KalambaLaunchUrl, KalambaMobileLaunchUrl;  // of a game that lies on another company's site
  bool Featured = false;
  int32_t FeaturedTimer = 0;
  FIELDS(ID, Name, IsOpen, Ordinal, OpenOnLevel, CurrentLuckyCoinsCount, LuckyCoinsExpirationSeconds, GameId,
         AvailableForFSGifts, IsMission, Type, IsNew, KalambaLaunchUrl, KalambaMobileLaunchUrl, Featured, FeaturedTimer)
};
struct FeaturedGamesEntry {
  int32_t BrandGameId = 0;  // a game's ID
  int32_t SecondsRemaining = 0;
  bool DisplayTimer = false;
  int32_t Ordinal = 0, OpenOnLevel = 0;
  bool IsOpen = false;
  FIELDS(BrandGameId, SecondsRemaining, DisplayTimer, Ordinal, OpenOnLevel, IsOpen)
};
struct GetLobbyKlavionResponse : BaseKlavionResponse {
  std::vector<SlotsGame> Games;
  std::vector<FeaturedGamesEntry> FeaturedGames;
  FIELDS(ResultCode, ResultSubCode, CurrentBalance, Games, FeaturedGames)
};

struct GetBrandUserInfoResponse : BaseKlavionResponse {
  struct DailyBonus {
    bool AllowDailyBonus = false;
    int32_t DayOrdinal = 0;
    int64_t WinAmount = 0;
    FIELDS(AllowDailyBonus, DayOrdinal, WinAmount)
  };
  struct VipInfo {
    int32_t CurrentLevelOrdinal = 0;
    FIELDS(CurrentLevelOrdinal)
  };
  double CurrentXP = 0, CurrentLevelXpRequirement = 0, CurrentPersonalJackpotAmount = 0, NextXP = 0,
         NextLevelUpBonusAmount = 0;
  std::string CurrentLevelName;  // the level's number
  std::string Email;
  int32_t SecondsRemainingToCollectTimerBonus = 0, DefaultBetAmountIndex = 0, PendingGiftsCount = 0,
          PendingFreeSpinsGiftsCount = 0;
  int64_t MaxLineBetAmount = 0, TimerBonusAmount = 0;
  bool IsFirstLogin = false;
  std::string UserFirstName, DailySpinResponse;
  bool IsVIP = false, ShowTutorial = false;
  std::string CurrentLocale;
  DailyBonus DailyBonusData;
  std::string PublicId, PublicUserId;
  VipInfo vipInfo;
  std::string AccessToken;
  FIELDS(ResultCode, ResultSubCode, CurrentBalance, CurrentXP, CurrentLevelXpRequirement, CurrentPersonalJackpotAmount,
         NextXP, NextLevelUpBonusAmount, CurrentLevelName, Email, SecondsRemainingToCollectTimerBonus, MaxLineBetAmount,
         DefaultBetAmountIndex, PendingGiftsCount, PendingFreeSpinsGiftsCount, IsFirstLogin, UserFirstName,
         DailySpinResponse, TimerBonusAmount, IsVIP, ShowTutorial, CurrentLocale, DailyBonusData, PublicId,
         PublicUserId, vipInfo, AccessToken)
  SECRETS(Email, AccessToken)
};

// A form on its way there.
struct KlavionRequest {
  const char* type;
  std::string endpoint;
  engine::WebPairs attributes;

  // For logs and reports: the fields, those that open an account without their values.
  std::string ToLog() const;
};

// What the platform answered last, for the lobby, the bars and the slot games; and the requests to it. The answers are
// about the player who is signed in: somebody else has none yet.
class KlavionService : public engine::Service {
 public:
  KlavionService();

  static constexpr const char *BrandId = "6", *PlatformId = "6";

  std::optional<LoginKlavionResponse> LoginResponse;
  std::optional<GetLobbyKlavionResponse> LobbyResponse;
  std::optional<GetBrandUserInfoResponse> AccountResponse;

  // Takes up a lobby that a slot game has read. What is featured is marked, with the time that it has left.
  void SetLobby(GetLobbyKlavionResponse lobby);

  // The slot game of a GameId, which several may share: then it is the first of the usual type, or the last of others.
  // Featured ones come first. Null if there is none.
  const SlotsGame* GameWith(int gameId) const;

  // Whether a slot game lies on another company's site, by its GameId.
  bool IsKalambaSlot(int id) const;

  // The portal's session proves who the player is; for an account of another company, its token does so too.
  KlavionRequest LoginWithUserPassword() const;
  KlavionRequest GetLobby() const;
  KlavionRequest GetBrandUserInfoRequest() const;
};

}  // namespace login
