#include "slots/missions/slots_missions_controller.h"

#include <algorithm>

#include "core/navigation.h"
#include "engine/ask.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
#include "slots/missions/steps.h"
#include "slots/platform/account.h"
#include "slots/wins/slots_wheel_controller.h"
#include "slots/wins/slots_win_controller.h"

namespace slots {
namespace {

using shell::operator""_text;
using Step = EventSet::Item;

struct StepShown {
  int32_t kind = 0, status = 0;
  std::string title, picture;
  int64_t chips = 0;
  FIELDS(kind, status, title, picture, chips)
};

StepShown Shown(const Step& step, const std::vector<login::SlotsGame>& games) {
  StepShown shown{.kind = step.Type, .status = step.State};
  const int64_t number = std::atoll(step.Response.c_str());
  if (step.Type != Step::Machine) shown.chips = number;
  const auto machine = std::ranges::find(games, number, &login::SlotsGame::ID);
  if (step.Type != Step::Machine || machine == games.end()) return shown;
  shown.title = machine->Name;
  shown.picture = ThumbnailOf(machine->GameId, "OldStyle");
  return shown;
}

// The slice that shows what was won; the last one, if there are several. If none does, the first one shall.
int SliceOf(std::vector<int64_t>& prizes, int64_t won) {
  const auto found = std::find(prizes.rbegin(), prizes.rend(), won);
  if (found != prizes.rend()) return int(prizes.rend() - found) - 1;
  prizes.front() = won;
  return 0;
}

}  // namespace

void SlotsMissionsController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  On("BTN_Play", [this] {
    const auto step = std::ranges::find(m_set.EventItems, int32_t(Step::Open), &Step::State);
    if (step != m_set.EventItems.end()) Play(Step(*step));
  });
  OnSelect("BTN_Step", [this](int index) {
    if (index >= 0 && index < int(m_set.EventItems.size())) Play(Step(m_set.EventItems[size_t(index)]));
  });
  Get<Account>().OnChanged.Add(this, [this] { Read(); });
  Read();
  const auto owed = std::ranges::find_if(m_set.EventItems,
                                         [this](const Step& step) { return Get<Steps>().IsOwed(step.EventItemId); });
  if (owed != m_set.EventItems.end()) PlayHere(*owed);
  Get<Account>().RefreshLobby();  // the last step's end may never have been heard
}

void SlotsMissionsController::Read() {
  const auto& lobby = Get<Account>().Lobby();
  const auto set = std::ranges::find(lobby.EventSets, m_given.EventSetId, &EventSet::EventSetId);
  if (set == lobby.EventSets.end()) {
    if (std::exchange(m_isBusy, true)) return;  // a prize is on its way, or all is said
    shell::Toast("SLOTS_MISSION_OVER"_text, false);
    return Unload();
  }
  m_set = *set;
  m_title = QString::fromStdString(m_set.Name);
  m_land = QString::fromStdString(m_set.ImageBG);
  m_logo = QString::fromStdString(m_set.ImageLogo);
  m_minutesLeft = std::max(0, m_set.MinutesToExpire - int(Get<Account>().SecondsSinceLobby() / 60));
  m_prize = m_set.EventItems.empty() ? 0 : std::atoll(m_set.EventItems.back().Response.c_str());
  m_open = 0;
  std::vector<StepShown> steps;
  for (const auto& step : m_set.EventItems) {
    steps.push_back(Shown(step, lobby.Games));
    if (step.State == Step::Open && !m_open) m_open = step.Type;
  }
  m_steps = shell::ForQml(steps);
  Q_EMIT changed();
}

void SlotsMissionsController::Play(const Step& step) {
  if (m_isBusy || step.State != Step::Open) return;
  if (step.Type != Step::Machine) return void(PlayHere(step));
  m_given.PlayMachine(step.EventItemId);
  Unload();
}

// First the platform has paid, then it is seen.
engine::Routine SlotsMissionsController::PlayHere(Step step) {
  Set(m_isBusy, true);
  const auto told = co_await engine::Ask(&Steps::Play, step.EventItemId);
  if (!told) {
    if (Platform::IsInDoubt(told.Code)) shell::Toast("SLOTS_STEP_LOST"_text, false);
    Set(m_isBusy, false);
    Get<Account>().Refresh();  // a refused one is done already, or its map has ended
    co_return;
  }
  const auto& prize = told.Data;
  auto slices = prize.WheelOfFortuneResponse.AvailableValues;
  if (step.Type == Step::Wheel && !slices.empty()) {
    const int winner = SliceOf(slices, prize.WinAmount);
    co_await core::ShowOver<SlotsWheelController>(
        {.Prizes = slices, .Winner = winner, .Note = "SLOTS_WHEEL_NOTE"_text, .TurnsByItself = true});
  } else {
    co_await core::ShowOver<SlotsWinController>({.Kind = SlotsWin::Chest, .Chips = prize.WinAmount});
  }
  Set(m_isBusy, false);
  Get<Account>().FinishStep(step.EventItemId);
  Get<Account>().Refresh();  // chips, and the next step
}

}  // namespace slots
