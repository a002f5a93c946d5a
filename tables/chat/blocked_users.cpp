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
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] { m_ids.clear(); });
}

void BlockedUsers::Refresh() {
  Get<friends::SocialBlockadeService>().ListBlocked(
      {this, [this](const friends::OnListBlockedResponse& answer) {
         if (answer) m_ids = {answer.Data.blocked().begin(), answer.Data.blocked().end()};
       }});
}

}  // namespace tables
