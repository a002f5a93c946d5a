#include "slots/machine/mini_machines_controller.h"

#include "slots/machine/catalogue.h"
#include "slots/platform/account.h"
#include "slots/platform/platform.h"

namespace slots {

void MiniMachinesController::Awake() {
  On("BTN_MiniOpen", [this] { SetOpen(true); });
  On("BTN_MiniClose", [this] { SetOpen(false); });
  On("BTN_MiniSound", [this] { Set(m_hasSound, !m_hasSound); });
  for (int place = 0; place < 4; ++place)
    OnSelect("MiniList" + std::to_string(place), [this, place](int index) {
      const auto ids =
          place < m_places.size() ? m_places[place].toMap()[QStringLiteral("gameIds")].toList() : QVariantList();
      if (index < 0 || index >= ids.size()) return;
      m_chosen[place] = ids[index];
      Q_EMIT changed();
    });
  List();
}

// Those whose files are known, under the names that they have now.
engine::Routine MiniMachinesController::List() {
  co_await Get<Platform>().Ready();
  auto& catalogue = Get<Catalogue>();
  const auto reading = catalogue.Read();
  co_await reading;
  for (const auto& row : Get<Account>().Lobby().MiniGames) {
    QVariantList names, ids;
    for (const auto& machine : row) {
      if (!catalogue.Has(machine.Name)) continue;
      names.append(QString::fromStdString(catalogue.NameOf(machine.Name)));
      ids.append(machine.GameId);
    }
    if (ids.isEmpty()) continue;
    m_places.append(QVariantMap{{QStringLiteral("names"), names}, {QStringLiteral("gameIds"), ids}});
    m_chosen.append(-1);
  }
  Q_EMIT listed();
  Q_EMIT changed();
}

// Each place begins with its first machine, once the panel is open.
void MiniMachinesController::SetOpen(bool isOpen) {
  m_isOpen = isOpen;
  for (int place = 0; isOpen && place < m_places.size(); ++place)
    if (m_chosen[place].toInt() < 0)
      m_chosen[place] = m_places[place].toMap()[QStringLiteral("gameIds")].toList().front();
  Q_EMIT changed();
}

}  // namespace slots
