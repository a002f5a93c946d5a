#include "slots/bar/jackpots.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "portal/events.h"
#include "shell/popup/news.h"
#include "slots/lobby/lobby_sounds.h"
#include "slots/platform/account.h"
#include "slots/platform/platform.h"
#include "slots/wins/slots_win_controller.h"

namespace slots {

void Jackpots::Follow(const engine::Owner* visit) {
  m_visit = visit->LifeOf();
  m_asking = Ask(m_visit);
}

engine::Routine Jackpots::Ask(engine::Owner::Life visit) {
  co_await Get<Platform>().Ready();
  if (!visit.Ended()) Take(Get<Account>().Jackpots());
  while (!visit.Ended()) {
    GetGlobalJackpotData call;
    for (const auto& jackpot : Get<Account>().Lobby().GlobalJackpots)
      call.jackpotIds.push_back(jackpot.JackpotInstanceId);
    const auto told = co_await Get<Platform>().Ask(call);
    if (told && !visit.Ended()) Take(told.Data.jackpots);
    co_await engine::RealSeconds(SecondsBetween);
  }
}

void Jackpots::Take(const std::vector<GlobalJackpot>& all) {
  if (all.empty()) return;
  m_now = all;
  Show();
  for (const auto& jackpot : all) Announce(jackpot);
}

void Jackpots::TakeSome(const std::vector<GlobalJackpot>& told) {
  for (const auto& jackpot : told) {
    const auto known = std::ranges::find(m_now, jackpot.JackpotInstanceId, &GlobalJackpot::JackpotInstanceId);
    known == m_now.end() ? m_now.push_back(jackpot) : void(*known = jackpot);
  }
  Show();
  for (const auto& jackpot : told) Announce(jackpot);
}

void Jackpots::Show() const {
  portal::OnJackpotUpdated shown;
  for (const auto& jackpot : m_now) shown.Jackpots.push_back({jackpot.DisplayName, jackpot.CurrentAmount});
  Get<core::UiBus>().Send(shown);
}

// Its amount is the sum that was won.
void Jackpots::Announce(const GlobalJackpot& jackpot) {
  if (!jackpot.WinData || jackpot.WinData->WinnerName.empty()) return;
  const std::string win = std::to_string(jackpot.JackpotInstanceId) + " " + jackpot.WinData->WinnerName + " " +
                          std::to_string(jackpot.CurrentAmount);
  if (!m_announced.insert(win).second) return;
  if (jackpot.WinData->IsWinnerCurrentUser) {  // it is heard when it is seen
    Get<shell::News>().Show<SlotsWinController>(
        this, {.Kind = SlotsWin::ForAll, .Chips = jackpot.CurrentAmount, .Name = TextKeyOf(jackpot)});
  } else {
    m_others.push_back(
        {.Name = jackpot.WinData->WinnerName, .Jackpot = TextKeyOf(jackpot), .Chips = jackpot.CurrentAmount});
    if (!m_telling.IsRunning()) m_telling = TellOfOthers();
  }
  Get<Account>().RefreshLobby();
}

// Somebody else's joy waits for the end of one's own, and of the one before.
engine::Routine Jackpots::TellOfOthers() {
  const auto isDue = [this] { return m_visit.Ended() || Get<shell::News>().HaveRoom(); };
  for (; !m_others.empty(); m_others.pop_front()) {
    co_await engine::Until(isDue);
    if (m_visit.Ended()) continue;
    Get<LobbySounds>().Play("5_Jackpot_Notification");
    co_await core::ShowOver<SlotsWinnerController>(m_others.front());
  }
}

}  // namespace slots
