#include <random>

#include "localportal/accounts/once.h"
#include "quillongames/api/blackjack/blackjack.rpc.h"
#include "rules/blackjack.h"

namespace localportal {
namespace {

namespace wire = quillongames::api::blackjack;
using rules::blackjack::Hand;

struct BlackjackHand {
  int64_t Id = 0, Bet = 0;
  uint64_t Seed = 0;
  std::string Moves;
};

// The newest hand of each player: a seed, and what they did.
class Blackjack {
 public:
  explicit Blackjack(Portal& portal) : m_accounts(portal.Get<Accounts>()), m_database(portal.Get<Database>()) {
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS blackjack (account INTEGER PRIMARY KEY, id INTEGER, bet INTEGER, seed INTEGER, "
        "moves TEXT)");
  }
  std::optional<BlackjackHand> Of(const Account& who) {
    const auto rows = m_database.Ask("SELECT id, bet, seed, moves FROM blackjack WHERE account = ?", {who.Id});
    if (rows.empty()) return std::nullopt;
    return BlackjackHand{rows[0].Int(0), rows[0].Int(1), uint64_t(rows[0].Int(2)), rows[0].Text(3)};
  }
  Answer<wire::GameSnapshot> Start(const Account& who, int64_t bet) {
    const auto last = Of(who);
    if (last && !Hand(last->Seed, last->Moves).IsOver)
      return Refusal{engine::Status::FailedPrecondition, "play the open hand first"};
    if (bet <= 0 || !m_accounts.Pay(who.Id, -bet))
      return Refusal{engine::Status::FailedPrecondition, "economy transaction error"};
    std::random_device device;
    return Keep(who, {last ? last->Id + 1 : 1, bet, uint64_t(device()) << 32 | device(), ""});
  }
  Answer<wire::GameSnapshot> Move(const Account& who, const std::string& id, char move) {
    auto hand = Of(who);
    if (!hand || std::to_string(hand->Id) != id || Hand(hand->Seed, hand->Moves).IsOver)
      return Refusal{engine::Status::FailedPrecondition, "not now"};
    hand->Moves += move;
    return Keep(who, *hand);
  }
  static wire::GameSnapshot Tell(const BlackjackHand& kept) {
    const Hand hand(kept.Seed, kept.Moves);
    wire::GameSnapshot told;
    auto& table = *told.mutable_table();
    table.set_match_id(std::to_string(kept.Id));
    table.mutable_state()->set_final(hand.IsOver);
    const auto fill = [](wire::Hand& to, const std::vector<rules::blackjack::Card>& cards) {
      for (const auto& card : cards) {
        auto& one = *to.add_cards();
        one.set_rank(uint32_t(card.Rank));
        one.set_suit(uint32_t(card.Suit));
        one.set_visible(true);
      }
      to.mutable_values()->set_best(uint32_t(rules::blackjack::Total(cards)));
    };
    auto& mine = *table.add_player_hands();
    mine.set_id("player-hand-1");
    mine.set_bet(uint64_t(kept.Bet));
    mine.set_payoff(uint64_t(kept.Bet * hand.PaysHalves / 2));
    fill(mine, hand.Mine);
    auto house = hand.House;
    if (!hand.IsOver) house.resize(1);
    fill(*table.mutable_dealer_hand(), house);
    for (const char* action : {"HIT", "STAND"})
      if (!hand.IsOver) told.add_actions()->set_id(action);
    if (hand.IsOver) told.add_actions()->set_id("START");
    return told;
  }

 private:
  wire::GameSnapshot Keep(const Account& who, const BlackjackHand& kept) {
    m_database.Run("REPLACE INTO blackjack VALUES (?, ?, ?, ?, ?)",
                   {who.Id, kept.Id, kept.Bet, int64_t(kept.Seed), kept.Moves});
    const Hand hand(kept.Seed, kept.Moves);
    if (hand.IsOver) m_accounts.Pay(who.Id, kept.Bet * hand.PaysHalves / 2);
    return Tell(kept);
  }
  Accounts& m_accounts;
  Database& m_database;
};

const Serves blackjack([](Portal& portal) {
  auto& hands = portal.Get<Blackjack>();
  OnChips<rpc::BlackJack::Start>(portal, [&hands](const Account& who, const wire::StartRequest& request) {
    return hands.Start(who, int64_t(request.initial_bet()));
  });
  OnChips<rpc::BlackJack::Hit>(portal, [&hands](const Account& who, const wire::HitRequest& request) {
    return hands.Move(who, request.match_id(), 'H');
  });
  OnChips<rpc::BlackJack::Stand>(portal, [&hands](const Account& who, const wire::StandRequest& request) {
    return hands.Move(who, request.match_id(), 'S');
  });
  OnSignedIn<rpc::BlackJack::Snapshot>(
      portal, [&hands](const Account& who, const wire::SnapshotRequest&) -> Answer<wire::GameSnapshot> {
        const auto hand = hands.Of(who);
        return hand ? Blackjack::Tell(*hand) : wire::GameSnapshot();
      });
});

}  // namespace
}  // namespace localportal
