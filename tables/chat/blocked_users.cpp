#include "tables/chat/blocked_users.h"

#include "friends/events.h"
#include "friends/social_blockade_service.h"
#include "net/session_service.h"

namespace tables {

BlockedUsers::BlockedUsers() {
  Get<core::UiBus>().On<friends::OnUserBlockade>(this, [this](const friends::OnUserBlockade& event) {
    if (event.blocked)
      m_ids.insert(event.userId);
    else
      m_ids.erase(event.userId);
  });
  Get<core::F7nBus>().On<friends::OnReconnectListener>(this, [this](const auto&) { Refresh(); });
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    m_ids.clear();
    Refresh();
  });
}

void BlockedUsers::Refresh() {
  const auto& session = Get<net::SessionService>();
  Get<friends::SocialBlockadeService>().ListBlocked(
      {this, [this, &session, player = session.UserId()](const friends::OnListBlockedResponse& answer) {
         if (answer && player == session.UserId()) m_ids = {answer.Data.blocked().begin(), answer.Data.blocked().end()};
       }});
}

}  // namespace tables
