// What is said at a table, and the few words of residents.
#include "localportal/people/sayings.h"
#include "localportal/social/bans.h"
#include "localportal/tables/tables.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"

namespace localportal {
namespace {

using engine::Status;
namespace chat = quillongames::api::game::group::chat;

constexpr size_t LongestMessage = 500;

}  // namespace

// Residents speak rarely, and never when none of the people is there to read it.
engine::Routine Table::Chat(std::string occasion) {
  std::vector<const Resident*> chatty;
  std::string language = "es";
  for (const auto& member : m_record.members()) {
    const int64_t player = std::atoll(member.player().id().c_str());
    if (const auto* one = m_tables.m_residents.Find(player)) {
      if (m_tables.Whims.Between(0, 1) < one->Has.Chatty * 0.5) chatty.push_back(one);
    } else if (const auto account = m_tables.m_accounts.Find(player)) {
      language = account->Language;
    }
  }
  if (chatty.empty()) co_return;
  const std::string speaker = m_tables.Whims.OneOf(chatty)->IdText();
  if (occasion == "end") occasion = m_winners.contains(speaker) ? "won" : "lost";
  co_await engine::RealSeconds(m_tables.Whims.Between(1.5, 5));
  if (SeatOf(speaker) != Effects::Nobody && IsAnybodyHere())
    Say(speaker, m_tables.m_portal.Get<Sayings>().One(occasion, language));
}

void Table::Say(const std::string& player, const std::string& words, const std::string& onlyTo) {
  chat::Message message;
  message.set_id(std::to_string(++m_said));
  message.set_sender(player);
  message.set_content(words);
  message.set_private_(!onlyTo.empty());
  Tell(Packed(message), onlyTo);
  if (!onlyTo.empty() && onlyTo != player) Tell(Packed(message), player);
}

namespace {

const Serves tableChat([](Portal& portal) {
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
