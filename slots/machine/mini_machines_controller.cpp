#include "slots/machine/mini_machines_controller.h"

#include "shell/for_qml.h"
#include "slots/lobby/lobby_list.h"
#include "slots/machine/catalogue.h"
#include "slots/platform/account.h"
#include "slots/platform/platform.h"
#include "tables/chat/chat_controller.h"

namespace slots {

void MiniMachinesController::Awake() {
  On("BTN_MiniOpen", [this] {
    m_isOpen = true;
    Show();
  });
  On("BTN_MiniClose", [this] {
    if (!tables::ChatController::GoesIn()) Set(m_isOpen, false);  // the back key means the chat first
  });
  On("BTN_MiniSound", [this] { Set(m_hasSound, !m_hasSound); });
  for (size_t place = 0; place < SmallMachines::Room; ++place)
    OnSelect("MiniList" + std::to_string(place), [this, place](int index) {
      const auto choice = m_small.ChoiceAt(place);
      if (index < 0 || size_t(index) >= choice.size()) return;
      m_small.Choose(place, choice[size_t(index)].GameId);
      Show();
    });
  Get<Account>().OnChanged.Add(this, [this] { List(); });
}

void MiniMachinesController::SetLarge(int gameId) {
  if (std::exchange(m_large, gameId) != gameId) List();
}

// Those whose files are known and that are open to the player. The large one plays already.
engine::Routine MiniMachinesController::List() {
  if (m_large < 0) co_return;
  auto& catalogue = Get<Catalogue>();
  co_await catalogue.Read();
  const auto closed = ClosedMachines();
  const auto mayPlay = [&](const SmallMachines::Machine& machine) {
    const auto* listed = Get<login::KlavionService>().GameWith(machine.GameId);
    return machine.GameId != m_large && !closed.contains(machine.GameId) && catalogue.Has(machine.Name) &&
           (!listed || listed->IsOpen || listed->Featured);
  };
  m_small.List(Get<Account>().Lobby().MiniGames, mayPlay);
  Show();
}

// Machines come into empty places once the panel is open.
void MiniMachinesController::Show() {
  if (m_isOpen) m_small.Fill();
  auto places = m_small.Places();
  for (size_t place = 0; place < places.size(); ++place) places[place].Listed = m_small.ChoiceAt(place);
  m_places = shell::ForQml(places);
  Q_EMIT changed();
}

}  // namespace slots
