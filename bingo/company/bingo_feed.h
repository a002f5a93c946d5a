#pragma once
#include <deque>

#include "bingo/bingo_service.h"
#include "bingo/company/bad_words.h"
#include "bingo/company/room_users.h"
#include "tables/chat/chat_feed.h"

namespace bingo {

// The talk in a bingo room: its lines, prizes, notices, and at most two talks that the player has begun with one other.
class BingoFeed : public tables::ChatFeed {
 public:
  static constexpr int MAX_MESSAGE_COUNT = 7, CHAT_MAX_TABS = 2;
  static constexpr double RESET_MESSAGES_COUNT_TIME = 3.5, UNLOCK_MESSAGES_TIME = 20;  // seconds
  static constexpr size_t MESSAGES_BUFFER_SIZE = 50;

  explicit BingoFeed(const RoomUsers& users);
  ~BingoFeed() override { EndLife(); }

  void Send(const std::string& text, const std::string& to, engine::Reply<engine::Nothing> reply) override;
  bool CanClose() const override { return true; }
  void Close(const std::string& who) override;
  void Allow(const std::string& who) override;

  // Whether the player may talk to them alone; else a line tells why not.
  bool BeginTalk(const rules::bingo::ChatUser& who);
  // Something that only the player reads.
  void Tell(tables::Line news, tables::ChatMessageModel::Tone tone = tables::ChatMessageModel::Tone::Usual);

 private:
  using Model = tables::ChatMessageModel;

  void Take(const rules::bingo::EventMessage& line);
  void TakePrivate(const std::string& who, Model model);
  void Take(const rules::bingo::PrizeEventMessage& prize);
  engine::Routine TellPrize(Model model);  // not before its ball can be seen
  void Take(const rules::bingo::Friends& lists);
  void Enter(const rules::bingo::Room& room);
  bool SendCommand(const std::string& text);
  void Open(const std::string& who);
  void ShowTalks();  // also those that have ended, until their last words are read
  bool IsPartner(const std::string& who) const;
  bool HasLeft(const std::string& who) const;
  void Trim(tables::Conversation& conversation, bool isSeen) override;
  std::string Checked(const std::string& words) const;
  bool IsFriend(const std::string& id) const;

  const RoomUsers& m_users;
  BadWordsModule m_badWords;
  std::string m_room, m_reader;
  std::vector<std::string> m_talks;  // with whom, the oldest first
  std::deque<double> m_sent;         // when
  double m_blockedUntil = 0;
  std::vector<rules::bingo::Friend> m_friends, m_blackList;
  bool m_knowsFriends = false;
};

}  // namespace bingo
