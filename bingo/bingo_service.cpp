#include "bingo/bingo_service.h"

#include "engine/device.h"
#include "net/session_service.h"

namespace bingo {

void BingoService::Enter() {
  const auto& session = Get<net::SessionService>();
  Client.Enter(
      {engine::App::Current().Setting("bingo"), session.UserId(), session.Token(), Get<engine::Device>().Id()});
}

}  // namespace bingo
