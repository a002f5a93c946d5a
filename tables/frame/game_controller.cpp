#include "tables/frame/game_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/neighbours.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/text_table.h"
#include "tables/chat/chat_controller.h"
#include "tables/frame/table_sounds.h"
#include "tables/service/by_itself.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

using shell::operator""_text;

constexpr double SecondsOfLeap = 0.4;
constexpr double LongestWaitForLoss = 3;
constexpr const char* StakeKey = "Stake";  // and the game's id

void GameController::Start() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnHomeClicked>(this, [this](const auto&) {
    if (ChatController::GoesIn()) return;
    AskToLeave(Going::ForGood, [this](bool leaves) {
      if (leaves) GoToLobby();
    });
  });
  bus.On<portal::OnGamePendingActionsExit>(this, [this](const portal::OnGamePendingActionsExit& wish) {
    std::function<void(bool)> answer = [confirm = wish.confirmExit](bool leaves) mutable { confirm(leaves); };
    if (wish.comesBack && WaitsForPlayer()) return answer(true);
    AskToLeave(Going::Elsewhere, std::move(answer));
  });
  bus.On<portal::OnGameClosed>(this, [this](const auto&) { m_isLeaving = true; });
  bus.On<portal::OnSettingsClicked>(
      this, [this](const auto&) { Get<core::INavigationService>().LoadScene(core::SceneUtils::SettingsScene); });

  On("BTN_Home", [this] { Get<core::UiBus>().Send(portal::OnHomeClicked{}); });
  On("BTN_Settings", [this] { Get<core::UiBus>().Send(portal::OnSettingsClicked{}); });
  auto& sound = Get<shell::SoundService>();
  m_hasSound = sound.Enabled();
  sound.OnSoundChangedCallback(this, [this](bool isOn) { Set(m_hasSound, isOn); });
  On("BTN_Sound", [this] {
    Get<shell::SoundService>().SetEnabled(!m_hasSound);
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(ActionOf(m_hasSound ? "unmute" : "mute"),
                                                                         "BTN_Mute", telemetry::TriggerType::User);
  });
  Begin();
}

std::string GameController::Loss() const {
  const char* reason = m_isLeaving ? nullptr : ReasonToStay();
  return reason ? reason : "";
}

// A match begins, a wheel starts: what leaving costs may change while the player thinks, and while the game takes back
// what it can. Nobody loses what they have not been told of.
engine::Routine GameController::AskToLeave(Going going, std::function<void(bool leaves)> answered) {
  if (std::exchange(m_isAsking, true)) {
    answered(false);
    co_return;
  }
  Get<core::UiBus>().Send(OnWishToLeave{});
  co_await engine::When([this] { return m_isLeaving || KnowsLoss(); }, LongestWaitForLoss);
  bool leaves = true, isBack = false;
  for (bool isKnown = false; leaves && !isKnown;) {
    const std::string loss = Loss();
    if (!loss.empty()) {
      const auto told = co_await engine::Ask(*this, &GameController::AskAbout, loss, std::exchange(isBack, true));
      if (Loss() != loss && (told ? told.Data : !Loss().empty())) continue;
      leaves = told ? told.Data : GoesOnceFree() && Loss().empty();
      if (!leaves) break;
    }
    co_await engine::Ask(*this, &GameController::PrepareToLeave, going);
    isKnown = Loss().empty() || Loss() == loss;
  }
  m_isAsking = false;
  answered(leaves);
}

GameController::Farewell GameController::WordsToLeave() const { return {"EXIT_LEAVE"_text, "EXIT_STAY"_text}; }

// Goes without an answer once it is no longer true.
engine::Routine GameController::AskAbout(std::string loss, bool isBack, engine::Reply<bool> leaves) {
  const auto answer = [&](bool is) { return shell::Callback<>(this, [leaves, is] { leaves.Succeed(is); }); };
  const auto opening = shell::Ask({.title = WordsToLeave().Title,
                                   .description = loss,
                                   .decline = WordsToLeave().Stay,
                                   .success = "EXIT_GO"_text,
                                   .prefersDecline = true,
                                   .isBack = isBack,
                                   .DeclineAction = answer(false),
                                   .SuccessAction = answer(true),
                                   .BackgroundCloseAction = answer(false)});
  const auto isOver = [&] { return opening.IsDone() && (!opening.Loaded() || Loss() != loss); };
  co_await engine::Until(isOver);
  if (const auto* scene = opening.Loaded()) engine::Scenes::FindIn<shell::QuestionController>(scene)->Unload();
}

void GameController::GoToLobby() {
  m_isLeaving = true;
  OpenLobby();
}

void GameController::OpenLobby() {
  if (auto* lobby = portal::TheLobbyController::Instance()) lobby->CloseCurrentGame();
}

void GameController::ShowLoaded(double share) { Set(m_loaded, std::max(m_loaded, share)); }

void GameController::TellReady(const std::string& gameId) {
  if (m_isLeaving) return;  // the portal's bar is home's again
  ShowLoaded(1);
  Set(m_isOpen, true);
  Get<core::UiBus>().Send(portal::OnGameReady{gameId});
  ShowBar(false);
  AtEnd([gameId] { Get<core::UiBus>().Send(portal::OnGameExited{gameId}); });
}

void GameController::Spend(int64_t chips) { Get<portal::Purse>().Spend(chips); }

std::vector<int64_t> GameController::Payable(std::vector<int64_t> stakes, int64_t chips) {
  std::ranges::sort(stakes);  // they may come in any order
  const int64_t most = stakes.empty() ? 0 : std::max(stakes.front(), chips);
  std::erase_if(stakes, [most](int64_t stake) { return stake > most; });
  return stakes;
}

bool GameController::HasOtherStake(const std::vector<int64_t>& stakes, int64_t now, int64_t chips) {
  return std::ranges::any_of(Payable(stakes, chips), [now](int64_t stake) { return stake != now; });
}

int64_t GameController::NextStake(const std::vector<int64_t>& all, int64_t now, int by, int64_t chips,
                                  const char* sound) {
  const auto stakes = Payable(all, chips);
  if (stakes.empty()) return now;
  const int64_t least = stakes.front();
  const auto at = std::ranges::lower_bound(stakes, now), after = std::ranges::upper_bound(stakes, now);
  const int64_t next =
      by < 0 ? (at == stakes.begin() ? stakes.back() : *std::prev(at)) : (after == stakes.end() ? least : *after);
  const bool isLeap = by < 0 ? next > now : next < now;
  if (isLeap) {
    m_leapt = engine::Loop::Current().RealTime();
    Set(m_stakeLeaps, m_stakeLeaps + 1);
  }
  Get<GenericAudioManager>().Play(isLeap ? "stake-leap" : sound);
  return next;
}

bool GameController::HasLanded() const {
  return m_leapt < 0 || engine::Loop::Current().RealTime() >= m_leapt + SecondsOfLeap;
}

int64_t GameController::FirstStake(const std::vector<int64_t>& stakes, int64_t suiting) {
  const int64_t last = Get<core::PlayerPrefService>().GetInt(StakeKey + GameId());
  return last > 0 ? std::min(suiting, Payable(stakes, last).back()) : suiting;
}

void GameController::KeepStake(int64_t stake) { Get<core::PlayerPrefService>().SetInt(StakeKey + GameId(), stake); }

const std::string& GameController::GameId() { return Get<portal::GameHandover>().OpenedGameData.internal_id(); }
std::string GameController::ActionOf(const std::string& what) const { return "game." + GameId() + "." + what; }

void GameController::ShowBar(bool isWhole) {
  if (m_isLeaving) return;  // it is home's again
  auto& bus = Get<core::UiBus>();
  bus.Send(portal::OnHUDProfileVisibility{.alwaysVisible = !isWhole});
  bus.Send(portal::OnHideHUD{.hide = !isWhole});
  Set(m_hasWholeBar, isWhole);
}

void GameController::CloseGame(const char* reason, const char* title) {
  if (std::exchange(m_isLeaving, true)) return;
  const auto leave = [this] { GoToLobby(); };
  shell::Ask({.title = title, .description = reason, .success = "CONTINUE"_text, .SuccessAction = {this, leave}});
}

}  // namespace tables
