#include "tables/popups/player_kicked_popup_controller.h"

#include <chrono>

#include "core/event_bus.h"
#include "core/table_lobby.h"
#include "engine/ask.h"
#include "friends/social_bans_service.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "tables/popups/time_left.h"

namespace tables {
namespace {

// For whom the portal was asked already: later bans are pushed.
struct AskedBans : engine::Service {
  std::string User;
};

int64_t Now() {
  return std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count();
}

}  // namespace

void PlayerKickedPopupController::Awake() {
  Get<core::F7nBus>().On<core::OnBanExpiredEvent>(this, [this](const auto&) { CheckBansLocal(); });
  Get<core::UiBus>().On<core::OnPlayerKickedEvent>(this, [this](const auto&) { CheckBansLocal(); });
  if (std::exchange(Get<AskedBans>().User, Get<net::SessionService>().UserId()) == Get<net::SessionService>().UserId())
    CheckBansLocal();
  else
    CheckBansOnline();
}

engine::Routine PlayerKickedPopupController::CheckBansOnline() {
  const std::string game = Get<net::SessionService>().ParentGameId();
  co_await engine::Ask(&friends::SocialBansService::CheckAllMbaaSBans, game);
  CheckBansLocal();
  // A chat may be open already.
  if (Get<profile::UserSessionData>().GetMbaaSBanFromChat(game)) Get<core::F7nBus>().Send(core::OnBanCreatedEvent());
}

void PlayerKickedPopupController::CheckBansLocal() {
  const auto ban = Get<profile::UserSessionData>().GetMbaaSKicked(Get<net::SessionService>().ParentGameId());
  m_counting.Stop();
  if (ban)
    m_counting = CountDown(*ban);
  else
    Set(m_isShown, false);
}

engine::Routine PlayerKickedPopupController::CountDown(Ban ban) {
  while (true) {
    const int64_t left = ban.create_time().seconds() + ban.duration().seconds() - Now();
    if (left <= 0) break;
    m_left = QString::fromStdString(TimeLeft(left));
    m_isShown = true;
    Q_EMIT changed();
    co_await engine::RealSeconds(1);
  }
  Set(m_isShown, false);
}

}  // namespace tables
