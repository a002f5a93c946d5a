#include "tables/chat/table_feed.h"

#include <algorithm>

#include "net/session_service.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/chat/blocked_users.h"
#include "tables/frame/emojis.h"
#include "tables/service/group_service.h"

namespace tables {
namespace {

using shell::operator""_text;

GroupPlayerInfo Shown(const group::Player& player) {
  return {player.id(), shell::PlayerName(player.name()), player.avatar_url()};
}

// Somebody at the current table.
GroupPlayerInfo PlayerHere(const std::string& id) {
  const auto& players = engine::App::Current().Get<GroupService>().currentGroup.players();
  const auto found = std::ranges::find(players, id, [](const auto& player) { return player.id(); });
  return found == players.end() ? GroupPlayerInfo{id, {}, {}} : Shown(*found);
}

}  // namespace

TableFeed::TableFeed() {
  Get<core::F7nBus>().On<OnChatMessageReceived>(this, [this](const auto& event) { Take(event.Data); });
}

void TableFeed::Take(const chat::Message& message) {
  const auto& session = Get<net::SessionService>();
  const bool isOwn = message.sender() == session.UserId();
  if (Get<BlockedUsers>().Has(message.sender()) || InGameEmojiReferences::IsEmojiCode(message.content())) return;
  if (isOwn && message.private_()) return;  // it stands there since it was sent
  const auto sender = PlayerHere(message.sender());
  Add(message.private_() ? sender.id : std::string(),
      {.Id = message.id(),
       .messageText = message.content(),
       .userName = isOwn ? session.Username() : sender.name,
       .userId = sender.id,
       .avatarUrl = sender.avatarUrl,
       .chatMessageType = isOwn ? ChatMessageType::Sent : ChatMessageType::Received,
       .When = Now()});
}

void TableFeed::Send(const std::string& text, const std::string& to, engine::Reply<engine::Nothing> reply) {
  const auto& session = Get<net::SessionService>();
  chat::SendMessageRequest request;
  request.set_content(text);
  request.set_sender(session.UserId());
  std::string own;
  if (to.empty()) {
    request.mutable_group();
  } else {
    request.mutable_user()->set_id(to);
    own = "own-" + std::to_string(++m_sent);
    Add(to, {.Id = own,
             .messageText = text,
             .userName = session.Username(),
             .userId = session.UserId(),
             .avatarUrl = {},
             .chatMessageType = ChatMessageType::Sent,
             .When = Now()});
  }
  Get<GroupService>().SendMessage(std::move(request),
                                  {this, [this, to, own, reply = std::move(reply)](const auto& answer) {
                                     if (!answer && !own.empty()) {
                                       std::erase_if(m_conversations[to].Lines,
                                                     [&](const auto& line) { return line.Id == own; });
                                       OnChanged();
                                     }
                                     if (answer)
                                       reply.Succeed({});
                                     else
                                       reply.Fail(answer);
                                   }});
}

TableNews::TableNews(std::shared_ptr<ChatFeed> feed) : m_feed(std::move(feed)) {
  for (const auto& player : Get<GroupService>().currentGroup.players()) m_here.insert(player.id());
  m_here.insert(Get<net::SessionService>().UserId());
  ListPartners();
  auto& bus = Get<core::F7nBus>();
  bus.On<OnGroupDataChangedEvent>(this, [this](const auto&) { ListPartners(); });
  bus.On<OnJoinedEvent>(this, [this](const OnJoinedEvent& event) {
    const auto player = Shown(event.Data.player());
    if (m_here.insert(player.id).second) m_feed->Tell({"PLAYER_JOINED_ROOM"_text, {player.name}}, player);
  });
  bus.On<OnLeftEvent>(this, [this](const OnLeftEvent& event) {
    if (event.Data.player_id() == Get<net::SessionService>().UserId()) return;
    m_here.erase(event.Data.player_id());
    const auto player = PlayerHere(event.Data.player_id());
    if (!player.name.empty()) m_feed->Tell({"PLAYER_LEFT_ROOM"_text, {player.name}}, player);
  });
}

void TableNews::ListPartners() {
  std::vector<GroupPlayerInfo> partners;
  for (const auto& player : Get<GroupService>().currentGroup.players())
    if (player.id() != Get<net::SessionService>().UserId()) partners.push_back(Shown(player));
  m_feed->SetPartners(std::move(partners));
}

}  // namespace tables
