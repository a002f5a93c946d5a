#pragma once
#include "localportal/accounts/pots.h"
#include "localportal/leaderboards/leaderboards.h"
#include "localportal/people/residents.h"
#include "localportal/tables/table.h"

namespace localportal {

// All tables of this portal. They keep their matches in its folder, and go on where they stood.
class Tables : public engine::Owner {
 public:
  explicit Tables(Portal& portal);
  ~Tables() { EndLife(); }

  Table* Find(const std::string& id);
  // The table with this id, made if there is none. Null if there is no such game or preset. Its maker may sit down
  // there; a table that they made before and that nobody has come to closes.
  Table* Open(const std::string& id, const std::string& game, const std::map<std::string, std::string>& meta,
              const group::GroupOptions& options, int64_t maker = 0);
  // Where this player sits; null if nowhere. A table for one keeps nobody from sitting down with others.
  Table* Of(const std::string& player);
  std::vector<Table*> All() const;
  // Chips of this player's that lie on tables, and may come back.
  int64_t StakedBy(int64_t player) const;

  // Public tables with a free seat whose meta data hold all these entries. Where there is none, the house opens one for
  // each bet that suits and seats its people there, so that whoever looks for a table finds company.
  std::vector<Table*> Search(const std::string& game, const std::map<std::string, std::string>& meta,
                             int64_t player = 0);
  // Leaves no more of them than somebody can look through.
  static void Shorten(std::vector<Table*>& list);
  // Lets there be at least so many tables in a room: at one they play, at the others somebody waits for company. Adds
  // the new ones to `here`.
  void Furnish(const std::string& game, const std::string& room, size_t tables, std::vector<Table*>& here);
  // How many play at the tables of one preset. If nobody does, some of the house's people sit down at one.
  int PlayersAt(const std::string& game, const Preset& preset);
  // A resident who has been invited sits down, if they are free.
  bool SitDown(int64_t resident, const std::string& table, std::optional<uint32_t> position = {});

  // For proofs and stories.
  std::function<void(const Game&, int viewer, const Any&)> Inspect;  // sees each message as the game tells it
  int64_t Chips();    // of all accounts, all pots and the house; only what happens elsewhere changes it
  int FailAfter = 0;  // lets the n-th step from now fail at its end, as a full disk would
  int Played = 0, StoodStill = 0, TimedOut = 0, Repeated = 0, Restored = 0, Closed = 0;
  rules::Chance Seeds, Whims;

 private:
  friend class Table;
  const Resident* Guest(const Table& table);
  bool HasOnlyBusyPeople(const Table& table) const;
  bool IsIdle(const Table& table) const;
  void Invite(const std::vector<Table*>& tables, int each);
  void Bury(const std::string& id);
  void TakeUp(const std::string& id, const std::string& record, const std::string& preset);
  void GiveBackStakes(const std::string& id, const group::Group& record);
  int64_t StakeOf(const std::string& id, const std::string& player) const;
  void EmptyPot(const std::string& id);
  engine::Routine Tidy();

  Portal& m_portal;
  Database& m_database;
  Accounts& m_accounts;
  Residents& m_residents;
  Leaderboards& m_leaderboards;
  Pots& m_pots;
  std::map<std::string, std::unique_ptr<Table>> m_tables;
  std::vector<std::unique_ptr<Table>> m_buried;  // they may still be on the stack
  std::map<std::string, std::string> m_watched;  // the table that each player has looked at last
};

// Whether this game has such a room, public or one that the player knows.
bool HasRoom(Portal& portal, const std::string& room, const std::string& game, int64_t player);
bool IsPrivateRoom(Portal& portal, const std::string& room);
// Whether this player has entered a private room with its password.
bool KnowsRoom(Portal& portal, const std::string& room, int64_t player);

// The table that a signed-in player's call names. Nobody calls for somebody else.
Answer<Table*> CalledTable(Portal& portal, const Caller& who, const std::string& table, const std::string& player);

}  // namespace localportal
