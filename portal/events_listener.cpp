#include "portal/events_listener.h"

#include "core/game_manager.h"
#include "core/lobby_events.h"
#include "core/table_lobby.h"
#include "engine/loop.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"

namespace portal {
namespace {

constexpr double LeastBetweenRestarts = 60;  // seconds

}  // namespace

void EventsListener::Start() {
  Get<core::F7nBus>().On<core::OnBanCreatedEvent>(this, [this](const auto&) { OnBanned(); });
  Get<core::UiBus>().On<net::OnSessionRefused>(this, [this](const auto&) { OnRefused(); });
}

// The start signs in with what the device remembers, or says that the password has changed.
void EventsListener::OnRefused() {
  const double now = engine::Loop::Current().RealTime();
  if (now < m_nextRestart) return;  // a backend that refuses a single call would have the app begin again for ever
  m_nextRestart = now + LeastBetweenRestarts;
  Get<core::UiBus>().Send(core::OnSessionFinished());
  Get<core::GameManager>().ReLaunchApp();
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
