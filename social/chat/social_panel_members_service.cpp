#include "social/chat/social_panel_members_service.h"

#include "core/event_bus.h"
#include "engine/ask.h"
#include "friends/events.h"
#include "profile/profile_service.h"

namespace social {

using channel::Member;

// Whoever has changed their name or face since the last game is shown anew.
SocialPanelMembersService::SocialPanelMembersService() {
  Get<core::F7nBus>().On<friends::OnPresenceGameOpened>(this, [this](const friends::OnPresenceGameOpened& event) {
    if (event.GroupId.empty()) m_members.clear();
  });
}

const Member* SocialPanelMembersService::Find(const std::string& userId) const {
  const auto found = m_members.find(userId);
  return found == m_members.end() ? nullptr : &found->second;
}

void SocialPanelMembersService::SetUserMember(const Member& member) {
  if (!member.id().empty() && !member.name().empty()) m_members.emplace(member.id(), member);
}

void SocialPanelMembersService::GetUserMember(const std::string& userId, const std::string& channelId,
                                              engine::Reply<Member> reply) {
  if (const auto* known = Find(userId)) return reply.Succeed(*known);
  m_waiting[channelId].push_back({userId, std::move(reply)});
  if (m_served.insert(channelId).second) Serve(channelId);
}

engine::Routine SocialPanelMembersService::Serve(std::string channelId) {
  const auto there = co_await engine::Ask(&friends::ChatService::Participants, channelId);
  if (there)
    for (const auto& member : there.Data.members()) SetUserMember(member);
  auto& waiting = m_waiting[channelId];
  while (!waiting.empty()) {  // also those who have come meanwhile
    const std::string userId = waiting.front().UserId;
    if (!Find(userId)) {
      profile::api::GetProfileRequest request;
      request.set_user_id(userId);
      const auto profile = co_await engine::Ask(&profile::ProfileService::GetProfile, request);
      Member member;
      member.set_id(userId);
      member.set_name(profile ? profile.Data.Username : std::string());
      member.set_avatar_url(profile ? profile.Data.Avatar : std::string());
      SetUserMember(member);  // unless nobody knows them: then the next question asks again
    }
    const Lookup first = std::move(waiting.front());
    waiting.erase(waiting.begin());
    if (const auto* known = Find(userId))
      first.Asked.Succeed(*known);
    else
      first.Asked.Fail(engine::Status::NotFound, "nobody knows this player");
  }
  m_served.erase(channelId);
}

}  // namespace social
