#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "engine/latest.h"
#include "engine/owner.h"
#include "localportal/portal.h"

namespace localportal {

// How a resident behaves; each from 0 to 1.
struct Manners {
  double Quick = 0.5;     // to move, to answer
  double Chatty = 0.5;    // to greet, to write
  double Bold = 0.5;      // to bet, to declare, to invite
  double Friendly = 0.5;  // to ask for friendship, and to accept it
  double Skill = 0.5;     // to find the best move
};

// One of those who live on this portal: a player like any other, with an account of their own.
struct Resident {
  int64_t Id = 0;        // the account's
  std::string Key;       // in packed/people/residents.json; names their picture, too
  std::string Username;  // as the account has it
  std::string Language;
  std::vector<std::string> Games;  // what they like to play
  std::string Facebook;            // their id there; empty without one
  Manners Has;

  std::string IdText() const { return std::to_string(Id); }
};

// Where somebody is. No game: in the lobby; no table: in the game, but at none.
struct Place {
  std::string Game;   // by any of its names: "rummy", "poker", "vj_poker_texas"
  std::string Table;  // the group's id
  std::string Room;   // the name that players see
  bool operator==(const Place&) const = default;
};

// The residents. The same people sit at tables, are friends, write letters, chat and stand in the rankings. So a domain
// asks here for somebody, and says here where it takes them: nobody is at two places at a time.
//
//   auto& residents = portal.Get<Residents>();
//   if (const auto* guest = residents.Next())
//     residents.Go(guest->Id, {.Game = "rummy", .Table = table.Id, .Room = "Lisboa"});
//
// They rest until they are woken: `./play` does that, a story only if it wants their company.
class Residents : public engine::Owner {
 public:
  explicit Residents(Portal& portal);

  const std::vector<Resident>& All();
  const Resident& Named(const std::string& key);
  // Null if the account is somebody else's.
  const Resident* Find(int64_t account) const;
  bool IsResident(int64_t account) const { return Find(account) != nullptr; }

  // Draws somebody who sits at no table and whom the condition allows, rather one who is here than one who must come.
  // Null while they rest, and if nobody is left.
  const Resident* Next(const std::function<bool(const Resident&)>& fits = {});

  // None: offline.
  std::optional<Place> WhereIs(int64_t account) const;
  // False, and nothing changes, if they sit at another table.
  bool Go(int64_t account, Place place);
  // From this table back to the lobby; nothing if they are elsewhere already.
  void Leave(int64_t account, const std::string& table);
  void GoOffline(int64_t account);
  // Hears of each who has come, moved or gone.
  void AtMove(std::function<void(const Resident&)> told) { m_atMove.push_back(std::move(told)); }

  void Wake();
  void Rest();
  bool AreAwake() const { return m_areAwake; }
  // Where a domain begins what residents do there by themselves; called at each awakening.
  void AtWake(std::function<void()> begin);

  // Their chips never run out: whoever has too few for a payment is given more by the house, which counts all that it
  // gave them. So the chips of all accounts, less these, change by nothing that residents win or lose.
  int64_t FromTheHouse() const;
  // Gives a resident the chips that they lack, and a few more; says whether it is one.
  bool Fill(int64_t account, int64_t missing);

  // Their dice, which fall alike in every story.
  double Chance() { return double(m_dice() >> 11) * 0x1p-53; }  // 0 <= x < 1
  double Between(double least, double most) { return least + (most - least) * Chance(); }
  size_t Below(size_t end) { return size_t(Chance() * double(end)); }
  // In so many seconds this one finds a move or an answer: 1 to 4.
  double Thinks(const Resident& who) { return Between(1, 2) + 2 * (1 - who.Has.Quick) * Chance(); }

 private:
  static constexpr double Sociable = 0.7;  // so many of them are here at a time

  void MoveIn();
  int64_t MakeAccount(const std::string& key, const nlohmann::ordered_json& told);
  void Move(int64_t account, std::optional<Place> to);
  engine::Routine Live();
  void Wander(const Resident& who);

  Portal& m_portal;
  std::vector<Resident> m_all;        // empty until somebody asks for them
  std::map<int64_t, Place> m_places;  // of those who are here
  std::vector<std::function<void(const Resident&)>> m_atMove;
  std::vector<std::function<void()>> m_atWake;
  engine::Latest m_life;
  std::mt19937_64 m_dice;
  bool m_areAwake = false;
};

}  // namespace localportal
