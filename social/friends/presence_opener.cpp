#include "social/friends/presence_opener.h"

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "core/navigation.h"
#include "friends/presence_session.h"
#include "liveops/live_ops_service.h"
#include "net/login_event.h"
#include "portal/hud/neighbours.h"

namespace social {
namespace {

// What fresh content says; nothing if it tells of no lobby.
std::optional<bool> HasPresence(const liveops::api::RefreshResponse& answer) {
  for (const auto& point : answer.liveops().ops())
    for (const auto& operation : point.value().operations())
      if (operation.show_lobby().has_main_lobby()) return operation.show_lobby().main_lobby().has_presence();
  return std::nullopt;
}

const net::ReadsLogin opensPresence([](const auto&, const auto&) { engine::App::Current().Get<PresenceOpener>(); });

}  // namespace

PresenceOpener::PresenceOpener() {
  auto& bus = Get<core::UiBus>();
  bus.On<core::OnLobbyInitialized>(this, [this](const auto&) {
    Apply(Get<liveops::LiveOpsService>().GetPresence() != nullptr);
    if (!m_checking.IsRunning()) m_checking = Check();
  });
  bus.On<core::OnSessionFinished>(this, [this](const auto&) { m_checking.Stop(); });
}

engine::Routine PresenceOpener::Check() {
  using Refreshed = liveops::api::RefreshResponse;
  const auto ask = [this](engine::Reply<Refreshed> reply) {
    Get<liveops::LiveOpsService>().Refresh<liveops::api::OnLobby>(std::move(reply));
  };
  for (;;) {
    co_await engine::RealSeconds(LIVEOPS_CHECK_TIME);
    const auto answer = co_await engine::Answer<Refreshed>(ask);
    if (const auto isWanted = HasPresence(answer.Data)) Apply(*isWanted);
  }
}

void PresenceOpener::Apply(bool isWanted) {
  auto& navigation = Get<core::INavigationService>();
  const char* scene = core::SceneUtils::FriendsActivityScene;
  if (isWanted == navigation.SceneExists(scene)) return;
  if (isWanted) {
    Get<friends::PresenceSession>().Start();
    navigation.LoadScene(scene);
  } else {
    Get<core::UiBus>().Send(portal::OnPresenceEnableEvent{.enablePresenceFeature = false});
    Get<friends::PresenceSession>().Stop();
    navigation.UnloadScene(scene);
  }
}

}  // namespace social
