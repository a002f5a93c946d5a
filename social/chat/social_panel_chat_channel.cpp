#include "social/chat/social_panel_chat_channel.h"

#include <algorithm>

#include "core/table_lobby.h"
#include "net/lower.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/chat/blocked_users.h"
#include "tables/frame/emojis.h"
#include "tables/lobby/shared_data.h"

namespace social {
namespace {

using channel::Event;
using channel::Message;
using shell::operator""_text;
using tables::ChatMessageType;

constexpr const char* CHAT_BAN_COMMAND = "VJBAN_USER_COMMAND";

const std::string& MyId() { return engine::App::Current().Get<net::SessionService>().UserId(); }

std::string MetaOf(const Message& message, const char* key) {
  const auto found = message.meta().find(key);
  return found == message.meta().end() ? std::string() : found->second;
}

bool Has(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

double TimeOf(const Message& message) {
  return double(message.created_at().seconds()) + message.created_at().nanos() * 1e-9;
}

}  // namespace

SocialPanelChatChannel::SocialPanelChatChannel(std::string channelId, std::string title)
    : m_id(std::move(channelId)), m_title(std::move(title)) {
  auto& bus = Get<core::F7nBus>();
  bus.On<friends::OnMessage>(this, [this](const friends::OnMessage& event) {
    if (event.Data.channel_id() == m_id && !m_isLeft) Take(event.Data);
  });
  bus.On<core::OnBanExpiredEvent>(this, [this](const core::OnBanExpiredEvent& event) {
    if (net::Lower(event.Data.ban().resource_id()).starts_with("chat:")) BanUntil(0);
  });
  // What was said during an outage is in the history.
  bus.On<net::OnStreamReconnectedEvent>(this, [this](const auto& event) {
    if (event.streamServiceId != "Chat") return;
    m_heardUntil = 0;
    for (const auto& [who, conversation] : m_conversations)
      for (const auto& line : conversation.Lines)
        if (!line.Id.empty()) m_heardUntil = std::max(m_heardUntil, line.When);  // others go by the device's clock
    JoinChannel();
  });
  JoinChannel();
}

// ---- Coming and going

void SocialPanelChatChannel::JoinChannel() {
  if (m_isLeft) return;
  Get<friends::ChatService>().Join(m_id, {this, [this](const friends::OnJoinResponse& answer) {
                                            if (!answer || m_isLeft) return;
                                            SetFeed();
                                            GetParticipants();
                                          }});
}

void SocialPanelChatChannel::LeaveChannel() {
  if (std::exchange(m_isLeft, true)) return;
  Get<friends::ChatService>().Leave(m_id);
}

void SocialPanelChatChannel::SetFeed() {
  const auto loaded = [this](const friends::OnMessagesResponse& answer) {
    if (!answer || m_isLeft) return;
    std::vector<Message> history;
    for (const auto& message : answer.Data.messages())
      if (message.has_text() && TimeOf(message) >= m_heardUntil && !Knows(message.id())) history.push_back(message);
    std::ranges::stable_sort(history, {}, TimeOf);
    if (std::exchange(m_isLoaded, true)) {
      for (const auto& message : history) Take(message, true);
    } else {
      // What stands there already has come since.
      for (auto message = history.rbegin(); message != history.rend(); ++message)
        if (auto line = Read(*message)) m_conversations[line->first].Lines.push_front(std::move(line->second));
      for (auto& [who, conversation] : m_conversations) Trim(conversation, false);
      if (!IsTable() && !history.empty() && !IsOpen({})) ++m_conversations[{}].Unread;
      FindFaces();
      OnChanged();
    }
    if (IsTable() && Get<tables::SharedData>().IsSpectator && !std::exchange(m_isWatcherTold, true)) {
      const char* rank = Get<profile::UserSessionData>().IsAdmin ? "(MOD) " : "";
      Get<friends::ChatService>().Send(
          m_id, {.Body = rank + Get<net::SessionService>().Username(), .CustomType = "spectatorJoined"});
    }
  };
  Get<friends::ChatService>().Messages(m_id, {this, loaded});
}

void SocialPanelChatChannel::GetParticipants() {
  m_isListing = true;
  m_moves.clear();
  const auto listed = [this](const friends::OnParticipantsResponse& answer) {
    m_isListing = false;
    if (!answer) return;
    m_members = {answer.Data.members().begin(), answer.Data.members().end()};
    for (const auto& [id, member] : m_moves) {
      std::erase_if(m_members, [&](const auto& one) { return one.id() == id; });
      if (member) m_members.push_back(*member);
    }
    if (std::ranges::find(m_members, MyId(), [](const auto& one) { return one.id(); }) == m_members.end()) {
      auto& me = m_members.emplace_back();
      me.set_id(MyId());
      me.set_name(Get<net::SessionService>().Username());
      me.set_avatar_url(Get<profile::UserSessionData>().UserAvatar);
    }
    for (const auto& member : m_members) Get<SocialPanelMembersService>().SetUserMember(member);
    FindFaces();
    FindNames();
    OnMembers(true);
    OnChanged();
  };
  Get<friends::ChatService>().Participants(m_id, {this, listed});
}

// ---- What is heard

bool SocialPanelChatChannel::Knows(const std::string& messageId) const {
  return std::ranges::any_of(m_conversations, [&](const auto& one) {
    return std::ranges::find(one.second.Lines, messageId, &Line::Id) != one.second.Lines.end();
  });
}

std::optional<std::pair<std::string, SocialPanelChatChannel::Line>> SocialPanelChatChannel::Read(
    const Message& message) const {
  const auto& text = message.text();
  const bool isOwn = text.sender() == MyId();
  const std::string to = MetaOf(message, "targetPlayer"), &kind = text.custom_type();
  if (Get<tables::BlockedUsers>().Has(text.sender()) || tables::InGameEmojiReferences::IsEmojiCode(text.body()) ||
      (Has(kind, "mute") && !isOwn) || (!to.empty() && !isOwn && to != MyId()))
    return std::nullopt;
  Line line{.Id = message.id(), .userId = text.sender(), .When = TimeOf(message)};
  if (const auto* sender = Get<SocialPanelMembersService>().Find(text.sender())) {
    line.userName = shell::PlayerName(sender->name());
    line.avatarUrl = sender->avatar_url();
  } else {
    line.userName = shell::PlayerName(MetaOf(message, "nick"));
  }
  if (Has(kind, "spectatorJoined")) {
    line.chatMessageType = ChatMessageType::Info;
    line.News = isOwn ? tables::Line{"SPECTATOR_PLAYER_JOINED_TABLE"_text, {}}
                      : tables::Line{"SPECTATOR_JOINED_TABLE"_text, {shell::PlayerName(text.body())}};
  } else {
    line.messageText = text.body();
    line.chatMessageType = isOwn ? ChatMessageType::Sent : ChatMessageType::Received;
    line.Is = Has(kind, "admin")       ? Line::Tone::Moderator
              : Has(kind, "spectator") ? Line::Tone::Spectator
                                       : Line::Tone::Usual;
  }
  return std::pair(to.empty() ? std::string() : isOwn ? to : text.sender(), std::move(line));
}

void SocialPanelChatChannel::Take(const Message& message, bool isOld) {
  if (message.has_event()) return TakeEvent(message);
  if (!message.has_text() || Knows(message.id())) return;
  if (auto line = Read(message)) {
    line->second.IsOld = isOld;
    Add(line->first, std::move(line->second));
    FindFaces();
  }
}

void SocialPanelChatChannel::TakeEvent(const Message& message) {
  const auto& event = message.event();
  const auto move = [this](const std::string& id, const std::optional<channel::Member>& member) {
    if (m_isListing) m_moves[id] = member;
    std::erase_if(m_members, [&](const auto& one) { return one.id() == id; });
    if (member) m_members.push_back(*member);
    FindNames();
    OnMembers(false);
  };
  if (event.has_member_joined()) {
    Get<SocialPanelMembersService>().SetUserMember(event.member_joined().member());
    move(event.member_joined().member().id(), event.member_joined().member());
  } else if (event.has_member_left() && event.member_left().member_id() != MyId()) {
    move(event.member_left().member_id(), std::nullopt);
  }
  switch (event.payload_case()) {
    case Event::kMemberJoined:
    case Event::kMemberLeft:
      if (const auto body = MetaOf(message, "Body"); !body.empty())
        Add({}, {.Id = message.id(),
                 .messageText = body,
                 .chatMessageType = ChatMessageType::Info,
                 .When = TimeOf(message)});
      break;
    case Event::kMemberKicked:
      AddNewsOf(event.member_kicked().member_id(), message, "CHAT_MESSAGE_MEMBER_KICKED"_text,
                "CHAT_MESSAGE_MEMBER_KICKED_WITH_REASON"_text, event.member_kicked().reason());
      if (event.member_kicked().member_id() == MyId()) LeaveChannel();
      break;
    case Event::kMemberBanned:
      if (event.member_banned().member_id() == MyId())
        BanUntil(int64_t(Now()) + event.member_banned().duration().seconds());
      AddNewsOf(event.member_banned().member_id(), message, "CHAT_MESSAGE_MEMBER_BANNED"_text,
                "CHAT_MESSAGE_MEMBER_BANNED_WITH_REASON"_text, event.member_banned().reason());
      break;
    case Event::kMemberUnbanned:
      if (event.member_unbanned().member_id() == MyId()) BanUntil(0);
      AddNewsOf(event.member_unbanned().member_id(), message, "CHAT_MESSAGE_MEMBER_UNBANNED"_text, "", {});
      break;
    case Event::kMemberFlagsChanged: {
      const auto& change = event.member_flags_changed();
      if (change.member_id() != MyId()) break;
      bool& isModerator = Get<profile::UserSessionData>().IsAdmin;  // then in all channels
      isModerator = std::ranges::find(change.current(), int(channel::Member::FLAG_ADMIN)) != change.current().end();
      if (isModerator) AddNews(message, {"CHAT_MESSAGE_ADMIN_LOGIN"_text, {m_title}}, Line::Tone::Good);
      break;
    }
    case Event::kSystemNotificationPosted: {
      const std::string nick = MetaOf(message, "nick"), resource = MetaOf(message, "resource");
      if (event.system_notification_posted().message() == CHAT_BAN_COMMAND && !nick.empty() &&
          (Has(resource, "game:") || Has(resource, "chat:")))
        AddNews(message, {"CHAT_MSG_ADMIN_BAN"_text, {shell::PlayerName(nick)}}, Line::Tone::Alarm);
      break;
    }
    default:
      break;
  }
}

void SocialPanelChatChannel::BanUntil(int64_t time) {
  if (std::exchange(m_bannedUntil, time) == time) return;
  auto& bus = Get<core::F7nBus>();
  time ? bus.Send(core::OnBanCreatedEvent()) : bus.Send(core::OnBanExpiredEvent());  // the drawer looks anew
}

void SocialPanelChatChannel::AddNews(const Message& message, tables::Line says, Line::Tone tone) {
  Add({}, {.Id = message.id(),
           .chatMessageType = ChatMessageType::Info,
           .When = TimeOf(message),
           .Is = tone,
           .News = std::move(says)});
}

// About somebody who may be gone already.
void SocialPanelChatChannel::AddNewsOf(const std::string& userId, const Message& message, const char* plain,
                                       const char* withReason, const std::string& reason) {
  const auto say = [this, userId, message, plain, withReason, reason](const engine::Result<channel::Member>& who) {
    const std::string name = shell::PlayerName(userId, who.Data.name());
    if (reason.empty()) return AddNews(message, {plain, {name}}, Line::Tone::Alarm);
    AddNews(message, {withReason, {name, shell::MobileLocalization::GetOrText(reason)}}, Line::Tone::Alarm);
  };
  Get<SocialPanelMembersService>().GetUserMember(userId, m_id, {this, say});
}

// Histories know nobody's picture.
void SocialPanelChatChannel::FindFaces() {
  std::set<std::string> unknown;
  auto& members = Get<SocialPanelMembersService>();
  for (auto& [who, conversation] : m_conversations)
    for (auto& line : conversation.Lines) {
      if (line.userId.empty() || !line.avatarUrl.empty()) continue;
      if (const auto* member = members.Find(line.userId)) {
        line.userName = shell::PlayerName(member->name());
        line.avatarUrl = member->avatar_url();
      } else if (m_unknown.insert(line.userId).second) {
        unknown.insert(line.userId);
      }
    }
  for (const auto& id : unknown)
    members.GetUserMember(id, m_id, {this, [this](const auto& answer) {
                                       if (!answer) return;
                                       FindFaces();
                                       OnChanged();
                                     }});
}

// Somebody may be told of by their id alone.
void SocialPanelChatChannel::FindNames() {
  const auto found = [this](const engine::Result<channel::Member>& answer) {
    const auto member = std::ranges::find(m_members, answer.Data.id(), [](const auto& one) { return one.id(); });
    if (!answer || member == m_members.end()) return;
    *member = answer.Data;
    OnMembers(false);
  };
  for (const auto& member : std::vector(m_members))
    if (member.name().empty()) Get<SocialPanelMembersService>().GetUserMember(member.id(), m_id, {this, found});
}

void SocialPanelChatChannel::Trim(tables::Conversation& conversation, bool) {
  while (conversation.Lines.size() > FeedMaxMessages) conversation.Lines.pop_front();
}

// ---- What is said

std::string SocialPanelChatChannel::OwnKind() const {
  const auto& player = Get<profile::UserSessionData>();
  if (player.IsAdmin) return "admin";
  if (player.GetMbaaSMute(Get<net::SessionService>().ParentGameId())) return "mute";
  return IsTable() && Get<tables::SharedData>().IsSpectator ? "spectator" : "";
}

void SocialPanelChatChannel::Send(const std::string& text, const std::string& to,
                                  engine::Reply<engine::Nothing> reply) {
  if (m_isLeft) return reply.Fail(engine::Status::PermissionDenied, "thrown out of the channel");
  Get<friends::ChatService>().Send(m_id, {.Body = text, .To = to, .CustomType = OwnKind()},
                                   {this, [reply = std::move(reply)](const friends::OnSendResponse& answer) {
                                      if (answer)
                                        reply.Succeed({});
                                      else
                                        reply.Fail(answer);
                                    }});
}

}  // namespace social
