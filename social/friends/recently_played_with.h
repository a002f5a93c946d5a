#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/signal.h"

namespace social {

// On the UI bus: the player has looked at somebody's profile.
struct InteractionWithUserEvent {
  std::string UserID;
  FIELDS(UserID)
};

struct RecentlyPlayedWithUserModel {
  std::string UserID, UserName, AvatarURL;
  int64_t LastSeenTime = 0;      // the device's time, in 100 ns since year 1
  std::string LastSeenGameName;  // the name of its type
  FIELDS(UserID, UserName, AvatarURL, LastSeenTime, LastSeenGameName)

  std::string WhenSeen() const;  // in the player's language
};

// Whom the player met at tables and in games lately, and who is no friend yet. Kept with the account.
class RecentlyPlayedWith : public engine::Service {
 public:
  static constexpr size_t DEFAULT_MAX_USERS = 20;

  RecentlyPlayedWith();

  // The last one met comes first. Friends, and those who have been asked, are left out.
  std::vector<RecentlyPlayedWithUserModel> Users() const;
  // Whom the player has just met.
  void Add(const std::string& id, const std::string& name, const std::string& avatar);
  void Clear();
  void OnChange(engine::Owner* owner, std::function<void()> action) { m_changed.Add(owner, std::move(action)); }

 private:
  std::string Key() const;
  std::vector<RecentlyPlayedWithUserModel> Read() const;
  void AddById(const std::string& id);
  void AddFromTable(const std::string& id);

  std::string m_game;  // by its type's name; empty in the lobby
  bool m_isInGame = false;
  engine::Signal<> m_changed;
};

}  // namespace social
