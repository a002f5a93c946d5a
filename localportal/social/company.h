#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>

#include "engine/routine.h"
#include "localportal/people/residents.h"
#include "localportal/social/channels.h"

namespace localportal {

class Companions;
class Friendships;
class Letters;
class Presence;

// What residents do among players: they ask for friendship and answer those who ask, write letters, invite, and chat.
// Whoever is new finds some friends already.
class Company : public engine::Owner {
 public:
  explicit Company(Portal& portal);

  // Takes up what has been left waiting while they rested, and goes on from there.
  void Begin();

 private:
  void Welcome(const Account& newcomer);
  engine::Routine Greet(int64_t newcomer, std::string resident, double seconds);
  engine::Routine CallToTable(int64_t newcomer, int64_t resident, double seconds);
  engine::Routine Decide(int64_t resident, int64_t asker);
  engine::Routine Reply(int64_t resident, int64_t writer);
  engine::Routine Say(int64_t resident, std::string channel, std::string occasion, int64_t to, bool isPrivate);
  engine::Routine Live();

  void AskSomebody(int64_t player);
  void InviteTo(int64_t player);
  // To a seat at their table, unless the player has been called there before.
  bool CallOnce(const Resident& who, int64_t player);
  void EnterRoom(int64_t player, const std::string& channel);
  void Heard(const Channels::Message& line);
  // A player who reads it and sits at no table; 0 if there is none.
  int64_t ReaderIn(const std::string& channel);
  // Somebody of those in the channel, the talkative ones more often; null if nobody wants to speak.
  const Resident* Speaker(const std::string& channel);
  std::string LanguageOf(int64_t player);

  Portal& m_portal;
  Accounts& m_accounts;
  Residents& m_residents;
  Friendships& m_friendships;
  Letters& m_letters;
  Presence& m_presence;
  Companions& m_companions;
  Channels& m_channels;
  std::map<int64_t, std::pair<double, double>> m_bothered;  // when a player was last asked for friendship, and invited
  std::set<std::pair<int64_t, std::string>> m_called;       // players, and the tables where a seat was offered
  std::optional<engine::Routine> m_life;
};

}  // namespace localportal
