#pragma once
#include "engine/latest.h"
#include "localportal/bingo/hall.h"
#include "localportal/people/residents.h"
#include "rules/bingo_company_messages.h"

namespace localportal {

// What is said in bingo's rooms, and those who keep order there.
class BingoTalk : public engine::Owner {
 public:
  static constexpr int IdleSeconds = 15 * 60;  // whoever has held no card for so long is led out

  BingoTalk(Portal& portal, BingoHall& hall);
  ~BingoTalk() { EndLife(); }

  // To the room, or to one other. False if nobody else hears it.
  bool Say(int64_t speaker, const std::string& room, const std::string& words, int64_t onlyTo = 0);
  // By a moderator: nobody else sees or hears them, and residents neither.
  bool IsHidden(int64_t who) { return LeftOf(Ban::Hide, who) > 0; }
  void MakeModerator(int64_t account) { m_moderators.insert(account); }
  bool IsModerator(int64_t account) const { return m_moderators.contains(account); }

  void Quiet(int64_t moderator, int64_t who, int seconds, bool isSilent = false);
  void Kick(int64_t moderator, int64_t who, int seconds, bool isSilent = false, const char* how = "KICK");
  void Hide(int64_t moderator, int64_t who, int seconds);
  void Undo(int64_t moderator, int64_t who, const std::string& command, const std::string& room);

  // The server says that it will be away, and for how long; it takes nobody in until then.
  void ShutDown(int seconds);

 private:
  enum class Ban { Quiet, Kick, Hide };  // as numbers in the database
  int LeftOf(Ban ban, int64_t who);      // seconds
  void Put(Ban ban, int64_t who, int seconds);

  void ServeModerators();
  // Three times: for whom it concerns, for who did it, and for all others. Each client picks its own.
  void TellDeed(int64_t moderator, int64_t who, const std::string& deed, const std::string& value, bool isSilent);
  void ShowPeople(const std::string& room);
  std::string NextId() { return std::to_string(++m_said); }

  void Speak(const std::string& room, const std::string& occasion) { Speak(SomebodyIn(room), room, occasion); }
  engine::Routine Speak(const Resident* speaker, std::string room, std::string occasion, int64_t to = 0);
  engine::Routine EndQuiet(int64_t who, int seconds);
  engine::Routine Live();
  const Resident* SomebodyIn(const std::string& room);

  Portal& m_portal;
  BingoHall& m_hall;
  Database& m_database;
  std::set<int64_t> m_moderators;
  std::map<int64_t, engine::Latest> m_quiet;  // until each may speak again
  std::map<int64_t, double> m_heldCards;      // when each player did last
  double m_awayUntil = 0;
  int m_said = 0;
};

}  // namespace localportal
