#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "chat/api/channel/v1/channel.pb.h"
#include "engine/routine.h"
#include "localportal/accounts/accounts.h"

namespace localportal {

// The chat platform's channels: a room's is named "rummy.ROOM_rummy:vip", a table's "rummy:01HX…". A player has one
// connection for all of them, and does not join again after a broken line: what a connection has joined is kept for two
// minutes.
class Channels : public engine::Owner {
 public:
  using Message = chat::api::channel::v1::Message;
  using Member = chat::api::channel::v1::Member;
  using Text = chat::api::channel::v1::TextMessage;

  explicit Channels(Portal& portal);

  // These are refused if the connection is another player's.
  std::optional<Refusal> Connect(const Account& who, const std::string& connection, Line stream);
  std::optional<Refusal> Join(const Account& who, const std::string& connection, const std::string& channel);
  std::optional<Refusal> Leave(const Account& who, const std::string& connection, const std::string& channel);

  // Goes to all who are in the channel, or only to the one whom `meta` names as "targetPlayer". The message's id.
  std::string Post(const Account& who, const std::string& channel, Text text, std::map<std::string, std::string> meta);
  bool IsIn(int64_t player, const std::string& channel);
  // What is said at a private table is for those who may sit there.
  bool MayHear(int64_t player, const std::string& channel);
  std::vector<Member> MembersOf(const std::string& channel);
  // The last 50 that this player may read, the oldest first.
  std::vector<Message> HistoryFor(int64_t player, const std::string& channel);

  // The place is gone, and what was said there.
  void Close(const std::string& channel);

  // The room has a password, and strangers have no business there.
  bool IsPrivateRoom(const std::string& channel);
  // The residents who are there by what they do: at the table, or in the room's game.
  std::vector<int64_t> ResidentsIn(const std::string& channel);

  // Where players are.
  std::set<std::string> Joined() const;

  // Hears of each player who joins, and of each line.
  void AtJoin(std::function<void(int64_t player, const std::string& channel)> told) {
    m_atJoin.push_back(std::move(told));
  }
  void AtPost(std::function<void(const Message&)> told) { m_atPost.push_back(std::move(told)); }

  // Something that happens there, told to everybody.
  void Announce(const std::string& channel, const chat::api::channel::v1::Event& event,
                const std::map<std::string, std::string>& meta = {});

 private:
  struct Connection {
    int64_t Player = 0;
    std::optional<Line> Stream;
    std::set<std::string> Joined;
  };

  // Null: it is another player's.
  Connection* Own(const Account& who, const std::string& id);
  engine::Routine Forget(std::string id);
  void Left(int64_t player, const std::string& channel);
  // To everybody there who may read it.
  void Send(const Message& message);

  Portal& m_portal;
  Database& m_database;
  std::map<std::string, Connection> m_connections;
  std::vector<std::function<void(int64_t, const std::string&)>> m_atJoin;
  std::vector<std::function<void(const Message&)>> m_atPost;
};

}  // namespace localportal
