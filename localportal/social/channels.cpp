/*
 * Runs the chat channels: who has joined them, what is said, and what each listener gets to see.
 * Players act through connections, which an id names and which belong to the first account that
 * uses it; a connection holds the joined channels and, once Connect has come, a stream. Posted
 * lines are stored and sent, while news of coming and going is only sent, both through Send.
 * Residents have no connection and are counted from where they are at the moment. Say holds the
 * checks for posting, and Post relies on its callers for them.
 */
#include "localportal/social/channels.h"

#include "chat/api/channel/v1/channel.rpc.h"
#include "localportal/accounts/passwords.h"
#include "localportal/liveops/content.h"
#include "localportal/people/residents.h"
#include "localportal/profile/avatars.h"
#include "localportal/social/bans.h"
#include "localportal/streams.h"
#include "localportal/tables/tables.h"
#include "rules/chat_channel.h"

namespace localportal {

using namespace chat::api::channel::v1;
using engine::Status;

namespace {

constexpr int Kept = 50;
constexpr double MemorySeconds = 120;  // so long the client may need to come back
constexpr size_t LongestLine = 4000;   // in bytes
constexpr size_t LargestMeta = 2000;   // all that comes with it
constexpr const char* Receiver = "targetPlayer";

const Refusal Another{Status::PermissionDenied, "another player's connection"};

// A line without a receiver is for everybody in the channel. With one, it shows to that player and
// to its sender, live and in the history alike.
bool MayRead(const Message& message, int64_t player) {
  const auto receiver = message.meta().find(Receiver);
  const std::string id = std::to_string(player);
  return receiver == message.meta().end() || receiver->second == id || message.text().sender() == id;
}

Member Describe(Portal& portal, int64_t player) {
  Member member;
  if (const auto account = portal.Get<Accounts>().Find(player)) {
    member.set_id(account->IdText());
    member.set_name(account->Username);
    member.set_nick(account->Username);
    member.set_avatar_url(AvatarOf(portal, *account));
    (*member.mutable_meta())["raw_nick"] = account->Username;
  }
  return member;
}

void Push(const std::optional<Line>& stream, const ConnectResponse& news) {
  // News for a closed or absent stream is dropped, not kept. A client that comes back can fetch
  // missed lines from the history.
  if (stream && stream->IsOpen()) stream->Push(news.SerializeAsString());
}

}  // namespace

Channels::Channels(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
  // AUTOINCREMENT makes place grow without reusing numbers, so it gives the order of the lines
  // even after deletions.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS chat_lines ("
      "place INTEGER PRIMARY KEY AUTOINCREMENT, channel TEXT NOT NULL, message BLOB NOT NULL)");
  m_database.Run("CREATE INDEX IF NOT EXISTS lines_of_channel ON chat_lines (channel, place)");
}

// ---- Who is where

Channels::Connection* Channels::Own(const Account& who, const std::string& id) {
  // Join and Leave can come before Connect, so an unknown id is created here, for whoever names it
  // first. If no stream follows within MemorySeconds, Forget removes it again.
  auto [found, isNew] = m_connections.try_emplace(id);
  if (isNew) {
    found->second.Player = who.Id;
    Forget(id);  // unless its stream follows
  }
  return found->second.Player == who.Id ? &found->second : nullptr;
}

std::optional<Refusal> Channels::Connect(const Account& who, const std::string& id, Line stream) {
  auto* connection = Own(who, id);
  if (!connection) return Another;
  // A new stream takes the place of the old one and the joined channels stay, so a client that
  // reconnects in time needn't join again.
  connection->Stream = stream;
  m_portal.Get<Streams>().Attend(
      stream,
      [this, id, stream](double age) {
        ConnectResponse news;
        auto& beacon = *news.mutable_state()->mutable_beacon();
        beacon.mutable_age()->set_seconds(int64_t(age));
        // Lists the channels as they are when the beacon goes out, so the client can see whether
        // its joins still hold.
        for (const auto& channel : m_connections[id].Joined) beacon.add_linked_channels(channel);
        Push(stream, news);
      },
      [this, id] { Forget(id); });
  return std::nullopt;
}

// Takes the id by value, because the routine goes on after its caller's string is gone.
engine::Routine Channels::Forget(std::string id) {
  const double until = engine::Loop::Current().RealTime() + MemorySeconds;
  const auto isBack = [&] {
    const auto connection = m_connections.find(id);
    // A connection that is already removed counts as back: another Forget has dealt with it, and
    // there is nothing left to do.
    return connection == m_connections.end() || (connection->second.Stream && connection->second.Stream->IsOpen());
  };
  const auto due = [&] { return isBack() || engine::Loop::Current().RealTime() >= until; };
  co_await engine::Until(due);
  // The wait ends for two reasons, and only the lapse of time may remove the connection.
  if (isBack()) co_return;
  // Taken out of the map before Left runs, or IsIn would still find the player there and nobody
  // would hear of the leaving.
  const Connection gone = std::move(m_connections.extract(id).mapped());
  for (const auto& channel : gone.Joined) Left(gone.Player, channel);
}

std::optional<Refusal> Channels::Join(const Account& who, const std::string& id, const std::string& channel) {
  auto* connection = Own(who, id);
  if (!connection) return Another;
  if (!MayHear(who.Id, channel)) return Refusal{Status::PermissionDenied, "this table is private"};
  // Asked before the insert, after which it would be true in any case.
  const bool wasThere = IsIn(who.Id, channel);
  connection->Joined.insert(channel);
  ConnectResponse news;
  news.mutable_state()->mutable_channel_link()->set_channel_id(channel);
  Push(connection->Stream, news);
  // The others hear of a player's first connection in the channel, not of a second.
  if (wasThere) return std::nullopt;
  Event event;
  event.mutable_member_joined()->set_channel_id(channel);
  *event.mutable_member_joined()->mutable_member() = Describe(m_portal, who.Id);
  Announce(channel, event);
  for (const auto& told : m_atJoin) told(who.Id, channel);
  return std::nullopt;
}

std::optional<Refusal> Channels::Leave(const Account& who, const std::string& id, const std::string& channel) {
  auto* connection = Own(who, id);
  if (!connection) return Another;
  if (connection->Joined.erase(channel) == 0) return std::nullopt;
  Left(who.Id, channel);
  return std::nullopt;
}

void Channels::Left(int64_t player, const std::string& channel) {
  if (IsIn(player, channel)) return;  // by another connection
  Event event;
  event.mutable_member_left()->set_channel_id(channel);
  event.mutable_member_left()->set_member_id(std::to_string(player));
  Announce(channel, event);
}

bool Channels::IsIn(int64_t player, const std::string& channel) {
  const auto here = ResidentsIn(channel);
  return std::ranges::find(here, player) != here.end() || std::ranges::any_of(m_connections, [&](const auto& one) {
           return one.second.Player == player && one.second.Joined.contains(channel);
         });
}

bool Channels::MayHear(int64_t player, const std::string& channel) {
  // A channel for which no table is found is open to everybody.
  const auto* table = m_portal.Get<Tables>().Find(std::string(rules::TableOfChannel(channel)));
  return !table || table->Admits(player);
}

bool Channels::IsPrivateRoom(const std::string& channel) {
  const auto room = rules::RoomOfChannel(channel);
  // The full name is needed, since the plain one would find this method and not the function.
  return !room.empty() && localportal::IsPrivateRoom(m_portal, std::string(room));
}

std::vector<int64_t> Channels::ResidentsIn(const std::string& channel) {
  if (IsPrivateRoom(channel)) return {};  // they know no password
  const auto table = rules::TableOfChannel(channel);
  const auto& content = m_portal.Get<LiveOpsContent>();
  // The game's name ends at the first "." or ":", and without either the whole channel is the
  // name.
  const auto* game = content.GameNamed(channel.substr(0, channel.find_first_of(".:")));
  std::vector<int64_t> here;
  auto& residents = m_portal.Get<Residents>();
  for (const auto& one : residents.All()) {
    const auto at = residents.WhereIs(one.Id);
    if (!at) continue;
    const auto* plays = content.GameNamed(at->Game);
    // Goes by type, so residents at a game of another name but the same type belong to the room
    // too.
    const bool isInRoom = game && plays && plays->game_type() == game->game_type();
    // A table's channel takes those at that table; any other takes those playing that type of
    // game, whichever table they sit at.
    if (table.empty() ? isInRoom : at->Table == table) here.push_back(one.Id);
  }
  return here;
}

std::vector<Member> Channels::MembersOf(const std::string& channel) {
  std::set<int64_t> players;
  for (const auto& [id, connection] : m_connections)
    if (connection.Joined.contains(channel)) players.insert(connection.Player);
  for (const int64_t one : ResidentsIn(channel)) players.insert(one);
  std::vector<Member> members;
  for (const int64_t player : players) members.push_back(Describe(m_portal, player));
  return members;
}

std::set<std::string> Channels::Joined() const {
  std::set<std::string> channels;
  for (const auto& [id, connection] : m_connections)
    channels.insert(connection.Joined.begin(), connection.Joined.end());
  return channels;
}

// ---- What is said

std::string Channels::Post(const Account& who, const std::string& channel, Text text,
                           std::map<std::string, std::string> meta) {
  Message message;
  message.set_id(Passwords::Random(8));
  message.set_channel_id(channel);
  message.mutable_created_at()->set_seconds(Database::Now());
  // Overwrites whatever the client sent as sender, as the nick is below, so a line carries its
  // writer's true name.
  text.set_sender(who.IdText());
  *message.mutable_text() = std::move(text);
  meta["nick"] = who.Username;
  message.mutable_meta()->insert(meta.begin(), meta.end());
  m_database.Run("INSERT INTO chat_lines (channel, message) VALUES (?, ?)", {channel, message.SerializeAsString()});
  m_database.Run(
      "DELETE FROM chat_lines WHERE channel = ?1 AND place <= "
      "(SELECT place FROM chat_lines WHERE channel = ?1 ORDER BY place DESC LIMIT 1 OFFSET ?2)",
      {channel, int64_t(Kept)});
  Send(message);
  for (const auto& told : m_atPost) told(message);
  return message.id();
}

void Channels::Close(const std::string& channel) {
  m_database.Run("DELETE FROM chat_lines WHERE channel = ?", {channel});
}

void Channels::Announce(const std::string& channel, const Event& event,
                        const std::map<std::string, std::string>& meta) {
  // Isn't stored, so the history has no events.
  Message message;
  message.set_id(Passwords::Random(8));
  message.set_channel_id(channel);
  message.mutable_created_at()->set_seconds(Database::Now());
  *message.mutable_event() = event;
  message.mutable_meta()->insert(meta.begin(), meta.end());
  Send(message);
}

void Channels::Send(const Message& message) {
  ConnectResponse news;
  *news.mutable_message() = message;
  for (const auto& [id, connection] : m_connections)
    if (connection.Joined.contains(message.channel_id()) && MayRead(message, connection.Player))
      Push(connection.Stream, news);
}

std::vector<Message> Channels::HistoryFor(int64_t player, const std::string& channel) {
  std::vector<Message> history;
  for (const auto& row : m_database.Ask("SELECT message FROM chat_lines WHERE channel = ? ORDER BY place", {channel})) {
    Message message;
    // A row that can't be parsed is left out, and so is a line meant for somebody else.
    if (message.ParseFromString(row.Text(0)) && MayRead(message, player)) history.push_back(std::move(message));
  }
  return history;
}

namespace {

// What a line says of its writer stands only where the portal knows it to be so. Nobody makes themselves a moderator.
std::string KindOf(Portal& portal, const Account& who, const PostRequest& request) {
  // A mute goes before anything else: the line is still posted but marked.
  if (!portal.Get<Bans>().Of(who.Id, "mute:veltra").empty()) return "mute";
  const std::string& kind = request.message().custom_type();
  // Of what the client claims, a kind that begins with "spectator" can stand, and that only when
  // the channel has a table where the writer has no seat. Everything else becomes empty.
  if (!kind.starts_with("spectator")) return {};
  const auto* table = portal.Get<Tables>().Find(std::string(rules::TableOfChannel(request.channel_id())));
  return table && table->SeatOf(who.IdText()) == Effects::Nobody ? kind : std::string();
}

Answer<PostResponse> Say(Portal& portal, const Account& who, const PostRequest& request) {
  const std::string& body = request.message().body();
  if (!portal.Get<Channels>().IsIn(who.Id, request.channel_id()))
    return Refusal{Status::PermissionDenied, "not in this channel"};
  if (!portal.Get<Bans>().MayChat(who.Id)) return Refusal{Status::PermissionDenied, "banned from the chat"};
  // Sizes are in bytes, so an "ñ" counts twice. The second bound covers the whole request, with
  // channel and meta: a line of 100 bytes may bring up to about 5900 more.
  if (body.empty() || body.size() > LongestLine || request.ByteSizeLong() > LongestLine + LargestMeta)
    return Refusal{Status::InvalidArgument, "no line of this length"};
  PostResponse response;
  Channels::Text text = request.message();
  text.set_custom_type(KindOf(portal, who, request));
  response.set_message_id(portal.Get<Channels>().Post(who, request.channel_id(), std::move(text),
                                                      {request.meta().begin(), request.meta().end()}));
  return response;
}

const Serves channels([](Portal& portal) {
  using google::protobuf::Empty;
  OnWatchSignedIn<rpc::Channel::Connect>(
      portal, [&portal](const Account& who, const ConnectRequest& request, PushTo<ConnectResponse> stream) {
        if (request.owner_id() != who.IdText()) return stream.End(Status::PermissionDenied, "not your account");
        if (const auto refusal = portal.Get<Channels>().Connect(who, request.connection_id(), stream))
          stream.End(refusal->Code, refusal->Text);
      });
  OnSignedIn<rpc::Channel::Join>(portal, [&portal](const Account& who, const JoinRequest& request) -> Answer<Empty> {
    if (const auto refusal = portal.Get<Channels>().Join(who, request.connection_id(), request.channel_id()))
      return *refusal;
    return Empty();
  });
  OnSignedIn<rpc::Channel::Leave>(portal, [&portal](const Account& who, const LeaveRequest& request) -> Answer<Empty> {
    if (const auto refusal = portal.Get<Channels>().Leave(who, request.connection_id(), request.channel_id()))
      return *refusal;
    return Empty();
  });
  OnSignedIn<rpc::Channel::Participants>(portal, [&portal](const Account& who, const ParticipantsRequest& request) {
    ParticipantsResponse response;
    if (!portal.Get<Channels>().MayHear(who.Id, request.channel_id())) return response;
    for (auto& member : portal.Get<Channels>().MembersOf(request.channel_id()))
      *response.add_members() = std::move(member);
    return response;
  });
  OnSignedIn<rpc::Channel::Post>(
      portal, [&portal](const Account& who, const PostRequest& request) { return Say(portal, who, request); });
  OnSignedIn<rpc::Channel::Messages>(portal, [&portal](const Account& who, const MessagesRequest& request) {
    MessagesResponse response;
    // Asks for the right to hear, not for having joined, so the history can be read before Join.
    if (!portal.Get<Channels>().MayHear(who.Id, request.channel_id())) return response;
    for (auto& message : portal.Get<Channels>().HistoryFor(who.Id, request.channel_id()))
      *response.add_messages() = std::move(message);
    return response;
  });
});

}  // namespace
}  // namespace localportal
