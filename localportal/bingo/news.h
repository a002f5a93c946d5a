#pragma once
#include "localportal/bingo/hall.h"
#include "rules/bingo_company_messages.h"

namespace localportal {

// What has happened to a player at bingo. It stays with the account: unread until they have looked, and once each for
// what can be answered.
class BingoNews : public engine::Owner {
 public:
  BingoNews(Portal& portal, BingoHall& hall);
  ~BingoNews() { EndLife(); }

  void Add(int64_t player, rules::bingo::NotificationModel news);
  // About somebody: with their name and face.
  rules::bingo::NotificationModel About(int64_t other, const std::string& type);

  // What the player thanks this giver for, or replies to: once for each. None if there is nothing to answer.
  std::optional<rules::bingo::NotificationModel> Answer(int64_t player, int64_t other,
                                                        std::initializer_list<std::string> types);
  // Whether the player has heard this from somebody within so many seconds.
  bool HasHeard(int64_t player, int64_t other, const std::string& type, int64_t seconds);

  void Begin(int64_t player);
  // The newest first.
  std::vector<rules::bingo::NotificationModel> All(int64_t player);

 private:
  static rules::bingo::NotificationModel Read(const Database::Row& row);

  Portal& m_portal;
  BingoHall& m_hall;
  Database& m_database;
};

}  // namespace localportal
