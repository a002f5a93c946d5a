#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/messaging/messaging.pb.h"

namespace localportal {

// The players' inboxes. A letter lies in two of them, and each may throw their copy away.
class Letters {
 public:
  using Letter = quillongames::api::messaging::Message;
  using Box = quillongames::api::messaging::MessagesBox;
  using Status = quillongames::api::messaging::MessageStatus;
  static constexpr int PerPage = 20;

  explicit Letters(Portal& portal);

  // The letter's id. It does not arrive where its sender is blocked, of which they learn nothing.
  int64_t Send(int64_t from, int64_t to, const std::string& body);
  // The newest first; pages count from 1.
  std::vector<Letter> Of(const Account& player, Box box, Status status, uint32_t page);
  int64_t Unread(int64_t player);
  // False if the player has no such letter.
  bool Mark(int64_t player, int64_t letter, bool read);
  bool Delete(int64_t player, int64_t letter);
  // Marks all letters from this sender as read; false if they were.
  bool ReadFrom(int64_t player, int64_t sender);
  std::vector<int64_t> SendersOfUnread(int64_t player);

  // Hears of each letter that has arrived.
  void AtArrival(std::function<void(int64_t from, int64_t to)> told) { m_atArrival.push_back(std::move(told)); }

 private:
  Letter Read(const Database::Row& row, const Account& reader);

  Portal& m_portal;
  Database& m_database;
  std::vector<std::function<void(int64_t, int64_t)>> m_atArrival;
};

}  // namespace localportal
