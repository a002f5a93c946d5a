#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "localportal/accounts/accounts.h"

namespace localportal {

// Who is whose friend, who would like to be, and who is kept away: one graph behind both friends protocols.
//
// There are two ways to keep somebody away. Whoever is on the blacklist is no friend and cannot become one; whoever is
// blocked may remain a friend, but is not heard. Neither is told.
class Friendships {
 public:
  explicit Friendships(Portal& portal);

  // Two requests that cross make a friendship. The refusal if they are friends already.
  std::optional<Refusal> Ask(int64_t who, int64_t other);
  // The refusal if nobody has asked.
  std::optional<Refusal> Accept(int64_t who, int64_t asker);
  // Ends whatever is between them: the friendship, or a request of either.
  void End(int64_t who, int64_t other);

  void Blacklist(int64_t who, int64_t other);  // ends it, too
  void Unblacklist(int64_t who, int64_t other) { Drop(Bond::Blacklisted, who, other); }
  void Block(int64_t who, int64_t other) { Put(Bond::Blocked, who, other); }
  void Unblock(int64_t who, int64_t other) { Drop(Bond::Blocked, who, other); }

  bool AreFriends(int64_t one, int64_t other) { return Has(Bond::Friend, one, other); }
  bool HasBlocked(int64_t who, int64_t other) { return Has(Bond::Blocked, who, other); }
  bool KeepsAway(int64_t who, int64_t other) { return HasBlocked(who, other) || Has(Bond::Blacklisted, who, other); }

  bool HasRefused(int64_t who, int64_t asker) { return Has(Bond::Refused, who, asker); }
  // Whoever never had to do with anybody.
  bool IsNew(int64_t who);

  // In the order in which they came.
  std::vector<int64_t> FriendsOf(int64_t who) { return All(Bond::Friend, who); }
  std::vector<int64_t> AskedBy(int64_t who) { return All(Bond::Asked, who); }
  std::vector<int64_t> BlacklistOf(int64_t who) { return All(Bond::Blacklisted, who); }
  std::vector<int64_t> BlockedBy(int64_t who) { return All(Bond::Blocked, who); }
  std::vector<int64_t> WhoAsked(int64_t who);  // without those whom they keep away

  struct News {
    enum class Kind { Asked, Made, Rejected, Ended };
    Kind What;
    int64_t By = 0, Other = 0;
  };
  void AtNews(std::function<void(const News&)> told) { m_atNews.push_back(std::move(told)); }

 private:
  enum class Bond { Friend, Asked, Blacklisted, Blocked, Refused };  // as numbers in the database

  bool Has(Bond bond, int64_t who, int64_t other);
  void Put(Bond bond, int64_t who, int64_t other);
  bool Drop(Bond bond, int64_t who, int64_t other);
  std::vector<int64_t> All(Bond bond, int64_t who);
  void Befriend(int64_t who, int64_t other);
  void Tell(const News& news);

  Database& m_database;
  std::vector<std::function<void(const News&)>> m_atNews;
};

}  // namespace localportal
