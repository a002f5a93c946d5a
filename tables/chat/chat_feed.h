#pragma once
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/signal.h"
#include "tables/frame/facts.h"

namespace tables {

enum class ChatMessageType { Received = 0, Sent = 1, Info = 2 };

// One line of a chat.
struct ChatMessageModel {
  // Who writes, or how grave the news are.
  enum class Tone { Usual, Moderator, Spectator, Alarm, Good, Prize, Shout };

  std::string Id;  // the backend's; empty for what only this app says
  std::string messageText, userName, userId, avatarUrl;
  ChatMessageType chatMessageType = ChatMessageType::Received;
  double When = 0;  // seconds since 1970, by UTC
  Tone Is = Tone::Usual;
  Line News;                    // what an Info says
  std::vector<Line> More = {};  // and below it
  std::string Copy = {};        // a touch takes this down
  bool IsQuiet = false;         // nobody needs to read it
  bool IsOld = false;           // said during an outage
};

// What was said to all, or between the player and one other.
struct Conversation {
  std::deque<ChatMessageModel> Lines;
  int Unread = 0;
  bool IsAsking = false;  // a stranger's first words, which wait until the player wants to hear them
};

struct GroupPlayerInfo {
  std::string id, name, avatarUrl;
};

// One channel of the chat: a table's or a room's. A conversation goes by the id of whom the player talks to; "" is the
// one that everybody reads.
class ChatFeed : public engine::Piece {
 public:
  static constexpr size_t MAX_TOTAL_MESSAGES = 20;

  virtual ~ChatFeed() { EndLife(); }

  const Conversation& With(const std::string& who) const;
  // Of all that only the player may read.
  int UnreadPrivate() const;

  // The conversation that the player has open, and whether they see it: then nothing in it is unread.
  void Look(const std::optional<std::string>& who, bool isSeen);
  // The first line of a conversation that has none.
  void Welcome(const GroupPlayerInfo& who);

  // It shows when it has come back, or at once if it can't. The answer tells whether it went out.
  virtual void Send(const std::string& text, const std::string& to, engine::Reply<engine::Nothing> reply) = 0;

  // Nothing needs it any more.
  virtual void LeaveChannel() {}

  // Nothing may be written in this one until then, in seconds since 1970; other bans shut all.
  std::optional<int64_t> BannedUntil() const {
    return double(m_bannedUntil) > Now() ? std::optional(m_bannedUntil) : std::nullopt;
  }

  // Where talks between two can be ended; and whether the player wants to hear somebody who asks.
  virtual bool CanClose() const { return false; }
  virtual void Close(const std::string&) {}
  virtual void Allow(const std::string&) {}

  // Whom the player can talk to alone.
  const std::vector<GroupPlayerInfo>& Partners() const { return m_partners; }
  void SetPartners(std::vector<GroupPlayerInfo> partners);
  // What the app itself has to say to the player.
  void Tell(Line news, const GroupPlayerInfo& about);

  engine::Signal<const std::string&, const ChatMessageModel&> OnLine;  // a new one, and in which conversation
  engine::Signal<> OnChanged;                                          // anything else

 protected:
  void Add(const std::string& who, ChatMessageModel line);
  // Forgets what is old.
  virtual void Trim(Conversation& conversation, bool isSeen);
  bool IsOpen(const std::string& who) const { return m_open == who; }

  static double Now();

  std::map<std::string, Conversation> m_conversations;
  int64_t m_bannedUntil = 0;

 private:
  std::vector<GroupPlayerInfo> m_partners;
  std::optional<std::string> m_open;
  bool m_isSeen = false;
};

}  // namespace tables
