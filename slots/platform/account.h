#pragma once
#include "engine/routine.h"
#include "engine/signal.h"
#include "portal/hud/neighbours.h"
#include "slots/platform/account_calls.h"

namespace slots {

// Where a machine's picture lies, by its GameId. The style is a folder.
std::string ThumbnailOf(int gameId, const std::string& style);

// The player on the slots' platform, as it has told last. What the portal's bar and tiles show of it is kept up to date
// in login::KlavionService.
class Account : public portal::ISlotsAccount {
 public:
  Account();

  const GetConfiguration::Answer& Configuration() const { return m_configuration; }
  const GetLobby::Answer& Lobby() const { return m_lobby; }  // featured machines first
  double SecondsSinceLobby() const;                          // the times in it have gone on for so long
  const GetBrandUserVIPInfo::Answer& Vip() const { return m_vip; }
  const std::vector<UserNotification>& Notifications() const { return m_notifications; }
  const std::vector<GlobalJackpot>& Jackpots() const { return m_jackpots; }  // for all players, at the sign-in
  int32_t Level() const;
  // Whether the player came with an account of Facebook, Apple or Google: only they have friends to give to.
  static bool IsSocial();

  // All that a player finds when they come.
  void Take(const GetBrandUserLoginInformation::Answer& told);
  void Take(const GetLobby::Answer& told);
  void Take(const login::GetBrandUserInfoResponse& told);
  // What a spin has taught the player. Call it when all of the spin has been seen: a new level opens machines at once.
  void Take(const SpinSlot::Answer& told);

  // Of the missions: the player has seen what it brings.
  void FinishStep(int64_t id);

  // The bonus of the day. Whoever leaves before the answer gets it all the same. It fails with AlreadyExists if they
  // have it.
  engine::Routine CollectDailyBonus(engine::Reply<ProcessDailyBonus::Answer> reply);

  // Asks the platform how things stand now: player and lobby, or one thing alone.
  void Refresh();
  void RefreshLobby();
  void RefreshStars();

  // Lobby, level or configuration have changed.
  engine::Signal<> OnChanged;

  int32_t SecondsRemainingToCollectTimerBonus() const override;
  void SetSecondsRemainingToCollectTimerBonus(int32_t seconds) override;
  int64_t TimerBonusAmount() const override;

 private:
  void TellLevel() const;
  void FillChest(int64_t chips);
  void TellChest() const;
  void OpenMachines(int32_t before);

  GetConfiguration::Answer m_configuration;
  GetLobby::Answer m_lobby;
  GetBrandUserVIPInfo::Answer m_vip;
  std::vector<UserNotification> m_notifications;
  double m_lobbyAt = 0;  // on the loop's clock
  std::vector<GlobalJackpot> m_jackpots;
  double m_bonusAt = -1;  // on the loop's clock; below 0 if it isn't known
};

}  // namespace slots
