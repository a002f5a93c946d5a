#include "localportal/social/letters.h"

#include "localportal/http.h"
#include "localportal/people/sayings.h"
#include "localportal/profile/avatars.h"
#include "localportal/social/friendships.h"
#include "quillongames/api/messaging/messaging.rpc.h"

namespace localportal {

using namespace quillongames::api::messaging;

Letters::Letters(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
  portal.Get<Accounts>();  // its tables come first
  // The portal's own letters have no sender. Their body names a saying, so that they follow the reader's language.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS letters ("
      "id INTEGER PRIMARY KEY AUTOINCREMENT,"
      "sender INTEGER REFERENCES accounts ON DELETE CASCADE,"
      "receiver INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "body TEXT NOT NULL, sent_at INTEGER NOT NULL, is_read INTEGER NOT NULL DEFAULT 0,"
      "is_in INTEGER NOT NULL, is_out INTEGER NOT NULL)");
  m_database.Run("CREATE INDEX IF NOT EXISTS received_letters ON letters (receiver, id)");
  m_database.Run("CREATE INDEX IF NOT EXISTS sent_letters ON letters (sender, id)");
}

int64_t Letters::Send(int64_t from, int64_t to, const std::string& body) {
  const bool arrives = !m_portal.Get<Friendships>().HasBlocked(to, from);
  m_database.Run("INSERT INTO letters (sender, receiver, body, sent_at, is_in, is_out) VALUES (?, ?, ?, ?, ?, 1)",
                 {from, to, body, Database::Now(), int64_t(arrives)});
  const int64_t id = m_database.LastId();
  if (arrives)
    for (const auto& told : m_atArrival) told(from, to);
  return id;
}

std::vector<Letters::Letter> Letters::Of(const Account& player, Box box, Status status, uint32_t page) {
  std::vector<Letter> letters;
  for (const auto& row : m_database.Ask(
           "SELECT id, sender, receiver, body, sent_at, is_read FROM letters "
           "WHERE ((receiver = ?1 AND is_in AND ?2 != 3) OR (sender = ?1 AND is_out AND ?2 != 2)) "
           "AND (?3 NOT IN (1, 2) OR is_read = (?3 = 1)) ORDER BY id DESC LIMIT ?4 OFFSET ?5",
           {player.Id, int64_t(box), int64_t(status), int64_t(PerPage), int64_t(std::max(page, 1u) - 1) * PerPage}))
    letters.push_back(Read(row, player));
  return letters;
}

Letters::Letter Letters::Read(const Database::Row& row, const Account& reader) {
  auto& accounts = m_portal.Get<Accounts>();
  Letter letter;
  letter.set_id(std::to_string(row.Int(0)));
  letter.mutable_created_on()->set_seconds(row.Int(4));
  letter.set_status(row.Int(5) ? MESSAGE_STATUS_READ : MESSAGE_STATUS_UNREAD);
  if (const auto sender = accounts.Find(row.Int(1))) {
    letter.set_from(sender->IdText());
    letter.set_body(row.Text(3));
    letter.set_sender_username(sender->Username);
    letter.set_sender_image_url(AvatarOf(m_portal, *sender));
    letter.set_sender_role(MESSAGE_SENDER_ROLE_REGULAR);
  } else {
    letter.set_body(m_portal.Get<Sayings>().One(row.Text(3), reader.Language));
    letter.set_sender_username("Veltra");
    letter.set_sender_image_url(m_portal.Get<Http>().Address() + "/art/icon.png");
    letter.set_sender_role(MESSAGE_SENDER_ROLE_ADMIN);
  }
  if (const auto receiver = accounts.Find(row.Int(2))) {
    letter.set_to(receiver->IdText());
    letter.set_receiver_username(receiver->Username);
    letter.set_receiver_image_url(AvatarOf(m_portal, *receiver));
  }
  return letter;
}

int64_t Letters::Unread(int64_t player) {
  return m_database.Ask("SELECT COUNT(*) FROM letters WHERE receiver = ? AND is_in AND NOT is_read", {player})
      .at(0)
      .Int(0);
}

bool Letters::Mark(int64_t player, int64_t letter, bool read) {
  return m_database.Run("UPDATE letters SET is_read = ? WHERE id = ? AND receiver = ? AND is_in",
                        {int64_t(read), letter, player}) > 0;
}

bool Letters::Delete(int64_t player, int64_t letter) {
  return m_database.Run(
             "UPDATE letters SET is_in = is_in AND receiver != ?1, is_out = is_out AND sender IS NOT ?1 "
             "WHERE id = ?2 AND ((receiver = ?1 AND is_in) OR (sender = ?1 AND is_out))",
             {player, letter}) > 0;
}

bool Letters::ReadFrom(int64_t player, int64_t sender) {
  return m_database.Run("UPDATE letters SET is_read = 1 WHERE receiver = ? AND sender = ? AND is_in AND NOT is_read",
                        {player, sender}) > 0;
}

std::vector<int64_t> Letters::SendersOfUnread(int64_t player) {
  std::vector<int64_t> senders;
  for (const auto& row : m_database.Ask(
           "SELECT DISTINCT sender FROM letters WHERE receiver = ? AND sender NOT NULL AND is_in AND NOT is_read",
           {player}))
    senders.push_back(row.Int(0));
  return senders;
}

namespace {

using engine::Status;

constexpr size_t LongestBody = 4000;  // in bytes

void Welcome(Portal& portal, const Account& player) {
  portal.Get<Letters>();  // its table comes first
  portal.Get<Database>().Run(
      "INSERT INTO letters (receiver, body, sent_at, is_in, is_out) SELECT ?1, 'welcome', ?2, 1, 0 "
      "WHERE NOT EXISTS (SELECT 1 FROM letters WHERE receiver = ?1 AND sender IS NULL)",
      {player.Id, Database::Now()});
}

const Serves letters([](Portal& portal) {
  portal.Get<Accounts>().AtSignIn([&portal](const Account& player, Accounts::SignInData&) { Welcome(portal, player); });

  OnOwn<rpc::Messaging::SendMessage>(
      portal, [&portal](const Account& who, const SendMessageRequest& request) -> Answer<SendMessageResponse> {
        const auto receiver = portal.Get<Accounts>().WithId(request.to());
        if (!receiver) return Refusal{Status::NotFound, "no such player"};
        if (request.body().find_first_not_of(" \t\r\n") == std::string::npos)
          return Refusal{Status::InvalidArgument, "an empty letter"};
        if (request.body().size() > LongestBody) return Refusal{Status::InvalidArgument, "the letter is too long"};
        SendMessageResponse response;
        response.set_message_id(std::to_string(portal.Get<Letters>().Send(who.Id, receiver->Id, request.body())));
        response.mutable_created_on()->set_seconds(Database::Now());
        return response;
      });
  OnOwn<rpc::Messaging::GetMessages>(portal, [&portal](const Account& who, const GetMessagesRequest& request) {
    GetMessagesResponse response;
    for (auto& letter : portal.Get<Letters>().Of(who, request.box(), request.status(), request.page()))
      *response.add_messages() = std::move(letter);
    return response;
  });
  OnOwn<rpc::Messaging::CountUnreadMessages>(portal, [&portal](const Account& who, const CountUnreadMessagesRequest&) {
    CountUnreadMessagesResponse response;
    response.set_count(uint32_t(portal.Get<Letters>().Unread(who.Id)));
    return response;
  });
  const Refusal none{Status::NotFound, "no such letter"};
  OnOwn<rpc::Messaging::ChangeMessageReadStatus>(
      portal,
      [&portal, none](const Account& who,
                      const ChangeMessageReadStatusRequest& request) -> Answer<ChangeMessageReadStatusResponse> {
        if (!portal.Get<Letters>().Mark(who.Id, request.message_id(), request.read())) return none;
        return ChangeMessageReadStatusResponse();
      });
  OnOwn<rpc::Messaging::DeleteMessage>(
      portal,
      [&portal, none](const Account& who, const DeleteMessageRequest& request) -> Answer<DeleteMessageResponse> {
        if (!portal.Get<Letters>().Delete(who.Id, request.message_id())) return none;
        return DeleteMessageResponse();
      });
});

}  // namespace
}  // namespace localportal
