#include "slots/platform/account.h"

#include <algorithm>
#include <cmath>

#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "login/providers/provider_login.h"
#include "login/remembered_account.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/lobby/neighbours.h"
#include "slots/platform/gifts.h"
#include "slots/platform/locale_texts.h"
#include "slots/platform/platform.h"

namespace slots {
namespace {

const engine::Provides<portal::ISlotsAccount, Account> providesAccount;

double Clock() { return engine::Loop::Current().RealTime(); }

int32_t NumberOf(const std::string& levelName) { return int32_t(std::atoi(levelName.c_str())); }

}  // namespace

std::string ThumbnailOf(int gameId, const std::string& style) {
  const auto& app = engine::App::Current();
  return app.Setting("slots-assets", engine::App::Current().Get<content::EndPointsConfiguration>().klavionProdURL) +
         "/slots/Thumbnails/0.2/" + style + "/" + std::to_string(gameId) + ".png";
}

bool Account::IsSocial() {
  return login::ProviderLoginOf(engine::App::Current().Get<login::RememberedAccount>().Read().Type) != nullptr;
}

Account::Account() {
  const auto& known = Get<login::KlavionService>().AccountResponse;
  if (known) SetSecondsRemainingToCollectTimerBonus(std::max(0, known->SecondsRemainingToCollectTimerBonus));
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    m_configuration = {};
    m_lobby = {};
    m_vip = {};
    m_notifications.clear();
    m_bonusAt = -1;
    TellChest();
  });
  Get<core::UiBus>().On<portal::OnIAPResult>(this, [this](const portal::OnIAPResult& result) {
    auto& chest = m_lobby.PersonalJackpot;
    if (!result.success || !chest || result.productId != chest->JackpotPaymentItemData.PaymentCode) return;
    FillChest(0);
    RefreshLobby();
  });
}

int32_t Account::Level() const {
  const auto& user = Get<login::KlavionService>().AccountResponse;
  return user ? NumberOf(user->CurrentLevelName) : 0;
}

void Account::Take(const GetBrandUserLoginInformation::Answer& told) {
  if (told.Configresult) m_configuration = *told.Configresult;
  if (told.resultLocales) Get<LocaleTexts>().Take(*told.resultLocales);
  if (told.UserInfo) Take(*told.UserInfo);
  if (told.UserVipInfo) m_vip = *told.UserVipInfo;
  if (told.ActiveGifts) Get<Gifts>().Take(*told.ActiveGifts);
  if (told.UserNotifications) m_notifications = told.UserNotifications->UserNotifications;
  if (told.JackpotResponse) m_jackpots = told.JackpotResponse->jackpots;
  if (told.LobbyData) Take(*told.LobbyData);
}

void Account::Take(const GetLobby::Answer& told) {
  m_lobby = told;
  m_lobbyAt = Clock();
  login::GetLobbyKlavionResponse shared;
  shared.Games = told.Games;
  shared.FeaturedGames = told.FeaturedGames;
  auto& platform = Get<login::KlavionService>();
  platform.SetLobby(std::move(shared));
  m_lobby.Games = platform.LobbyResponse->Games;
  std::ranges::stable_partition(m_lobby.Games, &login::SlotsGame::Featured);
  TellChest();
  OnChanged();
}

void Account::FinishStep(int64_t id) {
  for (auto& set : m_lobby.EventSets)
    for (auto& step : set.EventItems)
      if (step.EventItemId == id) step.State = EventSet::Item::Done;
  OnChanged();
}

engine::Routine Account::CollectDailyBonus(engine::Reply<ProcessDailyBonus::Answer> reply) {
  using Told = engine::Result<ProcessDailyBonus::Answer>;
  Told told = co_await engine::Answer<ProcessDailyBonus::Answer>([](engine::Reply<ProcessDailyBonus::Answer> asked) {
    Get<Platform>().Collect(ProcessDailyBonus{}, std::move(asked));
  });
  if (!told) {  // what has become of it, the account tells now
    const auto user = co_await Get<Platform>().Ask(GetBrandUserInfo{});
    if (user) Take(user.Data);
    if (user && !user.Data.DailyBonusData.AllowDailyBonus)
      told = Platform::IsInDoubt(told.Code) ? Told::Success({})
                                            : Told::Failure(engine::Status::AlreadyExists, "it was collected before");
  } else if (auto& user = Get<login::KlavionService>().AccountResponse) {
    user->DailyBonusData = {};
  }
  reply(told);
}

double Account::SecondsSinceLobby() const { return Clock() - m_lobbyAt; }

void Account::Take(const login::GetBrandUserInfoResponse& told) {
  Get<login::KlavionService>().AccountResponse = told;
  SetSecondsRemainingToCollectTimerBonus(std::max(0, told.SecondsRemainingToCollectTimerBonus));
  TellLevel();
  FillChest(int64_t(told.CurrentPersonalJackpotAmount));
  char* end = nullptr;
  const double chips = std::strtod(told.CurrentBalance.c_str(), &end);
  if (end != told.CurrentBalance.c_str() && std::abs(chips) < 0x1p63)
    Get<portal::Purse>().Hear({.Balance = int64_t(chips)});
  OnChanged();
}

void Account::Take(const SpinSlot::Answer& told) {
  auto& user = Get<login::KlavionService>().AccountResponse;
  if (!user || told.CurrentXP < 0) return;
  const int32_t before = Level();
  user->CurrentXP = told.CurrentXP;
  if (told.IsNewVIPLevelReached)
    user->vipInfo.CurrentLevelOrdinal = m_vip.CurrentLevelOrdinal = told.NewVIPLevelOrdinal;
  if (told.NewLevelTimerBonusAmount) user->TimerBonusAmount = int32_t(told.NewLevelTimerBonusAmount);
  if (told.IsNewLevelReached) {
    user->CurrentLevelName = told.NewLevelName;
    user->NextXP = told.NewLevelNextLevelRequiredXP;
    user->MaxLineBetAmount = int32_t(std::max<int64_t>(user->MaxLineBetAmount, told.NewLevelMaxBet));
    user->NextLevelUpBonusAmount = double(told.NextLevelUpBonusAmount);
    OpenMachines(before);
  }
  TellLevel();
  if (told.IsNewLevelReached || told.IsNewVIPLevelReached) OnChanged();
}

void Account::TellLevel() const {
  const auto& user = *Get<login::KlavionService>().AccountResponse;
  const double progress = user.NextXP > 0 ? user.CurrentXP / user.NextXP : 0;  // there may be no next level
  Get<core::UiBus>().Send(portal::OnExperienceUpdated{
      .Level = Level(), .NormalizedProgress = float(progress), .SecondaryLevel = user.vipInfo.CurrentLevelOrdinal});
}

void Account::FillChest(int64_t chips) {
  if (m_lobby.PersonalJackpot) m_lobby.PersonalJackpot->PersonalJackpotAmount = chips;
  TellChest();
}

void Account::TellChest() const {
  const auto& chest = m_lobby.PersonalJackpot;
  Get<core::UiBus>().Send(chest ? portal::OnSlotsChestTold{true, chest->PersonalJackpotAmount, chest->IsFull()}
                                : portal::OnSlotsChestTold{});
}

// Also those of levels that were skipped.
void Account::OpenMachines(int32_t before) {
  for (auto& game : m_lobby.Games) {
    if (game.OpenOnLevel <= before || game.OpenOnLevel > Level()) continue;
    game.IsOpen = true;
    auto& shared = Get<login::KlavionService>().LobbyResponse;
    if (shared)
      for (auto& one : shared->Games) one.IsOpen |= one.ID == game.ID;
    Get<core::UiBus>().Send(
        portal::OnMachineUnlocked{.id = std::to_string(game.GameId), .type = portal::liveops_api::GAME_TYPE_SLOTS});
  }
}

void Account::Refresh() {
  Get<Platform>().Ask(GetBrandUserInfo{}, {this, [this](const engine::Result<GetBrandUserInfo::Answer>& told) {
                                             if (told) Take(told.Data);
                                           }});
  RefreshLobby();
}

void Account::RefreshLobby() {
  Get<Platform>().Ask(GetLobby{}, {this, [this](const engine::Result<GetLobby::Answer>& told) {
                                     if (told) Take(told.Data);
                                   }});
}

void Account::RefreshStars() {
  Get<Platform>().Ask(GetBrandUserVIPInfo{}, {this, [this](const engine::Result<GetBrandUserVIPInfo::Answer>& told) {
                                                if (!told) return;
                                                m_vip = told.Data;
                                                OnChanged();
                                              }});
}

int32_t Account::SecondsRemainingToCollectTimerBonus() const {
  return m_bonusAt < 0 || !m_lobby.IsTimerBonusEnabled ? -1 : int32_t(std::max(0.0, std::ceil(m_bonusAt - Clock())));
}
// Whoever has collected it doesn't know yet when the next one comes: until the platform tells, it may have to be asked
// for again.
void Account::SetSecondsRemainingToCollectTimerBonus(int32_t seconds) {
  if (seconds >= 0) m_bonusAt = Clock() + seconds;
}
int64_t Account::TimerBonusAmount() const {
  const auto& user = Get<login::KlavionService>().AccountResponse;
  return user ? user->TimerBonusAmount : 0;
}

}  // namespace slots
