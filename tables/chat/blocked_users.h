#pragma once
#include <set>
#include <string>

#include "engine/app.h"

namespace tables {

// Whom the player has muted: chats drop what they write.
class BlockedUsers : public engine::Service {
 public:
  BlockedUsers();

  bool Has(const std::string& userId) const { return m_ids.contains(userId); }
  // Asks the portal, which also knows those of other devices.
  void Refresh();

 private:
  std::set<std::string> m_ids;
};

}  // namespace tables
