#include "slots/missions/slots_mission_done_controller.h"

#include "shell/sound/music.h"
#include "slots/platform/account.h"
#include "slots/platform/slots_floor.h"

namespace slots {

void SlotsMissionDoneController::Given(const SlotsMissionDone& mission) {
  m_machine = QString::fromStdString(mission.Machine);
  m_picture = QString::fromStdString(mission.Picture);
}

void SlotsMissionDoneController::Awake() {
  Get<shell::Music>().Jingle("jingle-bonus");
  Get<Account>().Refresh();  // the next step is open
  On("BTN_Close", [this] {
    Get<SlotsFloor>().GoToMissions();
    Unload();
  });
}

}  // namespace slots
