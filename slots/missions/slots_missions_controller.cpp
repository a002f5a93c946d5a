#include "slots/missions/slots_missions_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "portal/events.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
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

// The slice that shows what was won; the last one, if there are several.
int SliceOf(const std::vector<int64_t>& prizes, int64_t won) {
  const auto found = std::find(prizes.rbegin(), prizes.rend(), won);
  return found == prizes.rend() ? 0 : int(prizes.rend() - found) - 1;
}

}  // namespace

void SlotsMissionsController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  On("BTN_Play", [this] { Play(); });
  Get<Account>().OnChanged.Add(this, [this] { Read(); });
  Read();
}

void SlotsMissionsController::Read() {
  const auto& lobby = Get<Account>().Lobby();
  const auto set = std::ranges::find(lobby.EventSets, m_given.EventSetId, &EventSet::EventSetId);
  if (set == lobby.EventSets.end()) return;  // it has just ended: what is seen stays
  m_set = *set;
  m_title = QString::fromStdString(m_set.Name);
  m_land = QString::fromStdString(m_set.ImageBG);
  m_logo = QString::fromStdString(m_set.ImageLogo);
  m_minutesLeft = m_set.MinutesToExpire;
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

void SlotsMissionsController::Play() {
  const auto step = std::ranges::find(m_set.EventItems, int32_t(Step::Open), &Step::State);
  if (m_isBusy || step == m_set.EventItems.end()) return;
  if (step->Type != Step::Machine) return void(PlayHere(*step));
  m_given.PlayMachine(step->EventItemId);
  Unload();
}

// First the platform has paid, then it is seen.
engine::Routine SlotsMissionsController::PlayHere(Step step) {
  Set(m_isBusy, true);
  const auto wish = m_wishes.try_emplace(step.EventItemId, Platform::NewWish()).first->second;
  const auto told = co_await engine::Answer<PlayEventItem::Answer>([&](engine::Reply<PlayEventItem::Answer> reply) {
    Get<Platform>().Ask(PlayEventItem{step.EventItemId}, std::move(reply), wish);
  });
  if (told || !Platform::IsInDoubt(told.Code)) m_wishes.erase(step.EventItemId);
  const auto& items = told.Data.EventItems;
  const auto played = std::ranges::find(items, step.EventItemId, &PlayEventItem::Answer::Item::EventItemId);
  if (!told || played == items.end() || !played->Response) {
    shell::Toast("SLOTS_STEP_LOST"_text, false);
    Set(m_isBusy, false);
    co_return;
  }
  const auto& prize = *played->Response;
  auto& navigation = Get<core::INavigationService>();
  const auto& slices = prize.WheelOfFortuneResponse.AvailableValues;
  const bool isWheel = step.Type == Step::Wheel && !slices.empty();
  if (isWheel)
    navigation.Open<SlotsWheelController>({.Prizes = slices,
                                           .Winner = SliceOf(slices, prize.WinAmount),
                                           .Note = "SLOTS_WHEEL_NOTE"_text,
                                           .TurnsByItself = true});
  else
    navigation.Open<SlotsWinController>({.Kind = SlotsWin::Chest, .Chips = prize.WinAmount});
  const char* scene = isWheel ? "SlotsWheelScene" : "SlotsWinScene";
  const auto isGone = [&] { return !navigation.SceneExists(scene); };
  co_await engine::Until(isGone);
  Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = told.Data.UpdatedBalance, .UseTravellingChips = true});
  Get<Account>().Refresh();
  Set(m_isBusy, false);
}

}  // namespace slots
