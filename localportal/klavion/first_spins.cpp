// Three spins at the first machine that every newcomer plays by a script. They are booked when all of it has been
// played; who leaves before has neither staked nor won.
#include "localportal/klavion/told.h"
#include "localportal/liveops/tutorials.h"
#include "quillongames/api/game/slots/slots.pb.h"

namespace localportal {
namespace {

using rules::slots::Outcome;

constexpr int LuckyFair = 464;
constexpr int64_t LineBet = 5;  // the whole bet is 100

// A small win, a better one, and one that the player will want again: in bets of a line.
constexpr std::pair<int64_t, int64_t> Wins[] = {{20, 40}, {50, 90}, {200, 260}};

// The first spins by a fixed order of chance that win so much, and nothing that would need explaining.
const std::vector<Outcome>& Script() {
  static const auto script = [] {
    const auto& rules = SlotMachine::All().at(LuckyFair).Rules;
    rules::Chance chance(1);
    std::vector<Outcome> outcomes;
    for (const auto& [least, most] : Wins) {
      Outcome outcome;
      do outcome = rules.Spin(chance);
      while (outcome.Pays < least || outcome.Pays > most || outcome.FreeSpins || outcome.IsBonusWon);
      outcomes.push_back(std::move(outcome));
    }
    return outcomes;
  }();
  return script;
}

// As the platform would answer. Balance and experience are put in where it is played.
std::string AnswerOf(const Outcome& outcome) {
  const auto& rules = SlotMachine::All().at(LuckyFair).Rules;
  const int64_t won = outcome.Pays * LineBet, stake = LineBet * int64_t(rules.Lines.size());
  Klavion::Json answer{{"ResultCode", 0},
                       {"ResultMatrix", told::Matrix(outcome.Shown)},
                       {"LineWins", told::LineWins(rules, outcome, LineBet)},
                       {"ReelsBuildupData", told::BuildUps(rules, outcome, {})},
                       {"IsBigWin", won >= 10 * stake},
                       {"TotalWinAmount", double(won)}};
  std::string text = answer.dump();
  text.insert(text.size() - 1, R"(,"CurrentBalance":%CURRENT_BALANCE%,"CurrentXP":%CURRENT_XP%)");
  return text;
}

class FirstSpins {
 public:
  explicit FirstSpins(Portal& portal) : m_accounts(portal.Get<Accounts>()), m_database(portal.Get<Database>()) {
    m_database.Run("CREATE TABLE IF NOT EXISTS slots_first_spins (account INTEGER PRIMARY KEY)");
  }
  bool HasPlayed(const Account& who) {
    return !m_database.Ask("SELECT 1 FROM slots_first_spins WHERE account = ?", {who.Id}).empty();
  }
  quillongames::api::game::tutorial::Tutorial Begin(const Account& who) {
    quillongames::api::game::tutorial::Tutorial tutorial;
    if (HasPlayed(who)) return tutorial;
    for (const auto& outcome : Script()) {
      quillongames::api::game::slots::SpinnedEvent spin;
      spin.set_player_id(who.IdText());
      spin.set_amount(uint64_t(outcome.Pays * LineBet));
      spin.set_meta(AnswerOf(outcome));
      tutorial.add_steps()->PackFrom(spin);
    }
    return tutorial;
  }
  // Once, however often it is told.
  void End(const Account& who) {
    m_database.Together([&] {
      if (!m_database.Run("INSERT OR IGNORE INTO slots_first_spins VALUES (?)", {who.Id})) return;
      int64_t chips = 0;
      for (const auto& outcome : Script()) chips += (outcome.Pays - 20) * LineBet;
      m_accounts.Pay(who.Id, chips);
    });
  }

 private:
  Accounts& m_accounts;
  Database& m_database;
};

const Serves firstSpins([](Portal& portal) {
  auto& spins = portal.Get<FirstSpins>();
  portal.Get<Tutorials>().Teach("slots", {.Begin = [&spins](const Account& who) { return spins.Begin(who); },
                                          .End = [&spins](const Account& who) { spins.End(who); }});
});

}  // namespace
}  // namespace localportal
