#include "friends/known_people.h"

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "engine/scenes.h"
#include "net/session_service.h"
#include "profile/on_profile_updated.h"
#include "profile/profile_service.h"

namespace friends {

KnownPeople::KnownPeople() {
  Get<engine::Scenes>().OnLoaded(this, [this](const auto&) { m_asked.clear(); });
  Get<core::UiBus>().On<core::OnSessionFinished>(this, [this](const auto&) {
    m_people.clear();
    m_asked.clear();
  });
  Get<core::UiBus>().On<profile::OnProfileUpdated>(this, [this](const auto&) {
    m_people.erase(Get<net::SessionService>().UserId());
    m_asked.erase(Get<net::SessionService>().UserId());
  });
}

Person KnownPeople::Find(const std::string& userId) {
  if (!userId.empty() && m_asked.insert(userId).second) {
    profile::api::GetProfileRequest request;
    request.set_user_id(userId);
    Get<profile::ProfileService>().GetProfile(
        request, {this, [this, userId](const engine::Result<profile::UserProfile>& profile) {
                    if (!profile) {
                      m_asked.erase(userId);  // the next look asks again
                      return;
                    }
                    m_people[userId] = {userId, profile.Data.Username, profile.Data.Avatar};
                    m_learnt();
                  }});
  }
  const auto known = m_people.find(userId);
  return known == m_people.end() ? Person{userId, {}, {}} : known->second;
}

}  // namespace friends
