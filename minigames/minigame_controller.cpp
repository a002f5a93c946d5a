#include "minigames/minigame_controller.h"

#include <algorithm>

#include "core/configuration/remote_config_service.h"
#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/stakes.h"

namespace minigames {

using shell::operator""_text;

MinigameController::MinigameController(QObject* parent, const std::string& game, bool hasPresets)
    : Component(parent),
      m_table(game, hasPresets,
              {.Synced = [this](const Any& match) { Reset(match); },
               .Heard = [this](const Any& event) { Hear(event); },
               .Changed = [this] { Refresh(); },
               .Ended =
                   [] {
                     shell::Toast("TABLE_CLOSED"_text, false);
                     engine::App::Current().Get<Panel>().OnOpenCloseMinigames();
                   }}),
      m_jackpot([this] { Refresh(); }),
      m_stakeKey("Stake" + game) {}

void MinigameController::Awake() {
  On("BTN_LessMini", [this] { ChangeStake(-1); });
  On("BTN_MoreMini", [this] { ChangeStake(1); });
  for (const auto& [control, isShown] : {std::pair("BTN_MiniPays", true), {"BTN_MiniPaysClose", false}})
    On(control, [this, isShown] {
      Play("click");
      Set(m_hasPays, isShown);
    });
  On("BTN_MiniRetry", [this] { m_table.Open(); });
  Get<Panel>().OnChanged.Add(this, [this] { KeepCalm(); });
  m_stake = Get<core::PlayerPrefService>().GetInt(m_stakeKey);
  m_table.Open();
}

void MinigameController::Destroyed() { m_purse.PayOut(); }  // what was on its way to be shown

void MinigameController::Refresh() {
  static constexpr std::array stages = {"opening", "open", "lost", "failed"};
  m_stage = QString::fromLatin1(stages[size_t(m_table.Is())]);
  m_pot = shell::ForQml(m_jackpot.Now());
  m_hasLess = tables::NextOf<int64_t>(m_bets, m_stake, -1) != m_stake;
  m_hasMore = tables::NextOf<int64_t>(m_bets, m_stake, 1) != m_stake;
  Shows();
  m_purse.SetInRound(IsInRound());
  KeepCalm();
  Q_EMIT changed();
}

void MinigameController::KeepCalm() {
  const bool isSeen = Get<Panel>().IsShown() && (IsInRound() || m_win > 0);
  if (isSeen && !m_calm) m_calm.emplace();
  if (!isSeen) m_calm.reset();
}

void MinigameController::OfferBets(std::vector<int64_t> ladder) {
  m_ladder = std::move(ladder);
  const auto config = Get<core::RemoteConfigService>().GetConfig("minigames_config", MinigamesConfig());
  m_bets = BetWindow(m_ladder, Get<profile::UserSessionData>().Chips, config);
  m_stake = m_stake ? Nearest(m_bets, m_stake) : m_bets.empty() ? 0 : m_bets.front();
}

void MinigameController::AfterShop(std::function<void()> begin) {
  m_afterShop.Do(m_stake, std::move(begin), [this] {
    OfferBets(m_ladder);
    const auto tooDear = std::ranges::upper_bound(m_bets, Get<profile::UserSessionData>().Chips);
    if (tooDear != m_bets.begin()) m_stake = std::min<qlonglong>(m_stake, *std::prev(tooDear));
    Refresh();
  });
}

void MinigameController::ChangeStake(int by) {
  const int64_t next = tables::NextOf<int64_t>(m_bets, m_stake, by);
  if (!MayChangeStake() || next == m_stake) return;
  m_stake = next;
  Get<core::PlayerPrefService>().SetInt(m_stakeKey, m_stake);
  Play("tick");
  Refresh();
}

void MinigameController::Doubt() {
  shell::Toast("ERROR_OTHER"_text, false);
  Get<portal::Purse>().Read();
  m_table.Sync();
}

void MinigameController::Play(const std::string& sound, double volume) {
  engine::App::Current().Get<tables::GenericAudioManager>().Play(sound, false, volume);
}

void MinigameController::PlayWin(int64_t times, int64_t medium, int64_t big) {
  Play(times > big ? "jingle-big" : times > medium ? "jingle-win" : "prize");
}

engine::Routine MinigameController::ShowWin(int64_t chips, double seconds) {
  m_win = chips;
  Refresh();
  co_await engine::Seconds(seconds);
  m_win = 0;
  Refresh();
}

}  // namespace minigames
