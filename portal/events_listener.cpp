#include "portal/events_listener.h"

#include "core/table_lobby.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"

namespace portal {

void EventsListener::Start() {
  Get<core::F7nBus>().On<core::OnBanCreatedEvent>(this, [this](const auto&) { OnBanned(); });
}

void EventsListener::OnBanned() {
  const auto& game = Get<net::SessionService>().ParentGameId();
  if (!Get<profile::UserSessionData>().GetMbaaSKicked(game)) return;
  auto& bus = Get<core::UiBus>();
  if (auto* lobby = Find<core::ITableLobby>(); lobby && lobby->IsGameLoaded(game))
    return lobby->UnloadGameJoinLobbies(game, {this, [&bus](const auto&) { bus.Send(core::OnPlayerKickedEvent()); }});
  bus.Send(core::OnPlayerKickedEvent());
  bus.Send(core::OnRoomClosed());
}

}  // namespace portal
