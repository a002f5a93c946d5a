#include "tables/popups/player_kicked_popup_controller.h"

#include <chrono>

#include "core/event_bus.h"
#include "core/table_lobby.h"
#include "iam/api/banning/v1/banning.rpc.h"
#include "iam/api/banning/v1/events.pb.h"
#include "net/network.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "tables/popups/time_left.h"

namespace tables {
namespace {

using namespace iam::api::banning::v1;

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
  const std::string game = profile::UserSessionData::GetGameBanedName(Get<net::SessionService>().ParentGameId());
  for (const std::string kind : {"chat:", "mute:", "game:"})
    for (const std::string& scope : {std::string("veltra"), game}) {
      CheckBansRequest request;
      request.set_resource_id(kind + scope);
      auto& consumer = *request.add_consumers();
      consumer.set_id(Get<net::SessionService>().UserId());
      consumer.set_known(Consumer::TYPE_PROFILE);
      const auto answer = co_await engine::Answer<CheckBansResponse>([&](engine::Reply<CheckBansResponse> reply) {
        Get<net::Network>().Call<rpc::Banning::CheckBans>(request, net::Metadata::Session(), std::move(reply),
                                                          {.To = net::Backend::Chat});
      });
      for (const auto& ban : answer.Data.bans()) Get<profile::UserSessionData>().AddMbaaSBan(ban);
    }
  CheckBansLocal();
}

void PlayerKickedPopupController::CheckBansLocal() {
  const auto ban = Get<profile::UserSessionData>().GetMbaaSKicked(Get<net::SessionService>().ParentGameId());
  if (m_counting) std::exchange(m_counting, std::nullopt)->Stop();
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
