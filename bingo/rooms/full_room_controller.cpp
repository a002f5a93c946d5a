#include "bingo/rooms/full_room_controller.h"

#include "bingo/bingo_service.h"
#include "bingo/rooms/entrance.h"

namespace bingo {

void FullRoomController::Awake() {
  On("BTN_Close", [this] {
    Get<BingoBus>().Send(OnRoomsWanted{});
    Unload();
  });
  Get<BingoBus>().On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  Count();
}

engine::Routine FullRoomController::Count() {
  for (; m_seconds > 0; Set(m_seconds, m_seconds - 1)) co_await engine::RealSeconds(1);
  if (IsClosing()) co_return;
  Get<BingoService>().Client.GoTo(m_room.toStdString());
  Unload();
}

}  // namespace bingo
