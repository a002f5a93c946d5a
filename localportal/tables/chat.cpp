// What is said at a table, and the few words of residents.
#include "localportal/accounts/passwords.h"
#include "localportal/people/sayings.h"
#include "localportal/social/bans.h"
#include "localportal/social/channels.h"
#include "localportal/tables/tables.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"
#include "rules/chat_channel.h"

namespace localportal {
namespace {

using engine::Status;
namespace chat = quillongames::api::game::group::chat;

constexpr size_t LongestMessage = 4000;  // in bytes: an emoji takes a dozen
constexpr const char* PictureOverASeat = "InGameEmoji_";

// A table's talk has two doors, its own stream and its channel of the chat platform. Each line goes through the channel
// and from there to the stream.
struct TableTalk : engine::Owner {
  explicit TableTalk(Portal& portal) {
    portal.Get<Channels>().AtPost([&portal](const Channels::Message& line) {
      auto* table = portal.Get<Tables>().Find(std::string(rules::TableOfChannel(line.channel_id())));
      const std::string& kind = line.text().custom_type();
      if (!table || kind == "spectatorJoined") return;
      const auto to = line.meta().find("targetPlayer");
      chat::Message message;
      message.set_id(line.id());
      message.set_sender(line.text().sender());
      message.set_content(line.text().body());
      message.set_private_(to != line.meta().end());
      table->Tell(Packed(message), kind == "mute" ? message.sender() : message.private_() ? to->second : std::string());
    });
  }
};

}  // namespace

// Residents speak rarely, and never when none of the people is there to read it.
engine::Routine Table::Chat(std::string occasion, std::string speaker) {
  if (speaker.empty()) {
    std::vector<std::string> chatty;
    for (const auto& member : m_record.members())
      if (const auto* one = m_tables.m_residents.Find(std::atoll(member.player().id().c_str())))
        if (m_tables.Whims.Between(0, 1) < one->Has.Chatty * 0.5) chatty.push_back(one->IdText());
    if (chatty.empty()) co_return;
    speaker = m_tables.Whims.OneOf(chatty);
  }
  if (occasion == "end") occasion = m_winners.contains(speaker) ? "won" : "lost";
  co_await engine::RealSeconds(m_tables.Whims.Between(1.5, 5));
  Speak(speaker, occasion);
}

void Table::Speak(const std::string& resident, const std::string& occasion) {
  if (SeatOf(resident) == Effects::Nobody || !IsAnybodyHere()) return;
  std::string language = "es";
  for (const auto& player : People())
    if (const auto account = m_tables.m_accounts.Find(std::atoll(player.c_str()))) language = account->Language;
  Say(resident, m_tables.m_portal.Get<Sayings>().One(occasion, language));
}

void Table::Say(const std::string& player, const std::string& words, const std::string& onlyTo) {
  if (words.starts_with(PictureOverASeat)) {  // nothing to read later
    chat::Message message;
    message.set_id(Passwords::Random(8));
    message.set_sender(player);
    message.set_content(words);
    return Tell(Packed(message));
  }
  auto& portal = m_tables.m_portal;
  const auto who = m_tables.m_accounts.Find(std::atoll(player.c_str()));
  if (!who) return;
  Channels::Text text;
  text.set_body(words);
  std::map<std::string, std::string> meta;
  if (!onlyTo.empty()) meta["targetPlayer"] = onlyTo;
  portal.Get<Channels>().Post(*who, GameId() + ":" + Id(), std::move(text), std::move(meta));
}

void Table::ForgetTalk() { m_tables.m_portal.Get<Channels>().Close(GameId() + ":" + Id()); }

namespace {

const Serves tableChat([](Portal& portal) {
  portal.Get<TableTalk>();
  portal.On<rpc::GroupChat::SendMessage>(
      [&portal](const Caller& who, const chat::SendMessageRequest& request) -> Answer<chat::SendMessageResponse> {
        const auto table = CalledTable(portal, who, request.group_id(), request.sender());
        if (table.Refused()) return *table.Refused();
        const std::string player = portal.Get<Accounts>().Of(who)->IdText();
        if (!table.Given()->IsHere(player)) return Refusal{Status::PermissionDenied, "you are not at this table"};
        if (request.content().empty() || request.content().size() > LongestMessage)
          return Refusal{Status::InvalidArgument, "say something, and not too much"};
        if (!portal.Get<Bans>().MayChat(std::atoll(player.c_str())))
          return Refusal{Status::PermissionDenied, "you are banned from the chat"};
        table.Given()->Say(player, request.content(), request.has_user() ? request.user().id() : std::string());
        return chat::SendMessageResponse();
      });
});

}  // namespace
}  // namespace localportal
