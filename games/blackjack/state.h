#pragma once
#include <optional>
#include <string>
#include <vector>

#include "quillongames/api/blackjack/blackjack.pb.h"
#include "tables/pieces/pieces.h"

namespace blackjack {

using namespace quillongames::api::blackjack;

// What the player sees of a hand. The portal's answers come whole, and are seen step by step: each card for itself, the
// hidden one before those that the dealer draws, and only then who has won.
class State {
 public:
  enum class Is { Card, Peek, Peeked, Turn, DealersCard, Result, Sum };
  struct Step {
    Is What = Is::Card;
    double After = 0;  // seconds after the one before
    size_t Hand = 0;   // whose card or result it is
  };

  // True if the table is cleared for it.
  bool Take(const GameSnapshot& told);
  std::optional<Step> Next() const;
  void See(const Step& step);

  bool IsOver() const { return m_table.state().final(); }
  bool IsPeeking() const { return m_isPeeking; }  // the dealer lifts his hidden card's corner
  bool HasSum() const { return m_hasSum; }
  bool HasBlackjack() const;
  int64_t Pays() const;    // all that has come back
  int64_t Staked() const;  // all that was staked
  const Table& Told() const { return m_table; }

  // How a hand looks now.
  std::string TotalOf(size_t hand) const;
  std::string DealersTotal() const;
  // "win", "push", "lose", "insured" (lost and paid back), "busted", "surrendered", "blackjack"; empty: open
  std::string ResultOf(size_t hand) const;
  bool IsPush(size_t hand) const { return m_table.player_hands(int(hand)).state().id() == "push"; }
  bool IsInPlay(size_t hand) const;  // or all are over
  size_t CardsOf(size_t hand) const { return m_hands[hand].Cards; }
  size_t DealersCards() const { return m_dealersCards; }

  enum Pile { Shoe, Dealer, Mine = 10 };  // the first of my hands; then the others
  std::vector<tables::Spot> Spots() const;

 private:
  struct Seen {
    std::string Id;
    size_t Cards = 0;
    bool HasResult = false;
  };
  double SoonestAt(double seconds, double after) const;

  Table m_table;
  std::vector<Seen> m_hands;
  size_t m_dealersCards = 0;
  bool m_isPeeking = false, m_hasPeeked = false, m_isTurned = false, m_hasSum = false;
  double m_elapsed = 0;  // since the newest answer came
};

}  // namespace blackjack
