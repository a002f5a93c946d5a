/*
 * Reports a player's stay in a game as two events: the constructor sends the connected one and the
 * destructor the disconnected one, both through the same template.
 */
#include "telemetry/tracking/visit.h"

#include "net/session_service.h"
#include "quillongames/events/veltrajuegos/game/events.pb.h"
#include "telemetry/tracking/tracking_service.h"

namespace telemetry {

using quillongames::events::veltrajuegos::game::ClientConnectedEvent;
using quillongames::events::veltrajuegos::game::ClientDisconnectedEvent;

Visit::Visit(std::string gameId) : m_gameId(std::move(gameId)) {
  Tell<ClientConnectedEvent>();
  engine::App::Current().AtQuit(this, [this] { m_hasQuit = true; });  // then nothing is sent any more
}

Visit::~Visit() {
  if (!m_hasQuit) Tell<ClientDisconnectedEvent>();
}

template <class Event>
void Visit::Tell() const {
  Event event;
  event.set_game_id(m_gameId);
  // The user is looked up at each sending, not kept from the beginning.
  event.set_player_id(Get<net::SessionService>().UserId());
  Get<TrackingService>().TrackEvent(event);
}

}  // namespace telemetry
