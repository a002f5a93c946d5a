#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "rules/bingo.h"
#include "rules/bingo_messages.h"

namespace bingo {

// What can be had for the next match, and what the player has.
struct Shop {
  using Pack = rules::bingo::AvailableForPurchaseUpdated::Pack;
  // So many cards for each of so many matches to come
  struct Order {
    int Cards = 0, Matches = 0;
    FIELDS(Cards, Matches)
  };

  std::vector<Pack> Packs;
  std::vector<rules::bingo::Card> Cards;  // to choose from; `purchased` are mine
  int Bought = 0, FreeCards = 0;
  Order Running, Most;
  int64_t CardPrice = 0;  // of an order's cards
  FIELDS(Packs, Cards, Bought, FreeCards, Running, Most, CardPrice)
};

// Balls that can be bought after the bingo, for a card that lacks one number.
struct ExtraBalls {
  int64_t Price = 0, Reward = 0;
  rules::bingo::Card Card;
  std::vector<int> Called, Drawn;
  int CardId = 0;
  bool IsOpen = false;  // from the end of the match
  int64_t Won = 0;
};

// The room and its match as this player knows them. Whoever comes into the room is told the same as those who have been
// there all along: all that FIELDS lists is equal then.
struct Match {
  using Hears = rules::bingo::Messages<
      rules::bingo::Joined, rules::bingo::Left, rules::bingo::AvailableForPurchaseUpdated,
      rules::bingo::AutomaticPurchased, rules::bingo::UpdateFreeCards, rules::bingo::CardHourlyBonusAccepted,
      rules::bingo::OpponentsUpdated, rules::bingo::PrizeBoardUpdated, rules::bingo::Started, rules::bingo::Updated,
      rules::bingo::NumberCalled, rules::bingo::PrizeCalled, rules::bingo::Ended, rules::bingo::ExtraBallOffer,
      rules::bingo::ExtraBallResponse, rules::bingo::ExtraBallRejected, rules::bingo::ExtraBallTimeout>;

  // Who shares a prize
  struct Win {
    std::string prize;
    int64_t reward = 0;  // of all winners together
    std::vector<std::string> ids, names;
    FIELDS(prize, reward, ids, names)
    std::vector<std::string> faces;  // where their pictures lie
    std::vector<int64_t> shares;     // told only to who was there
  };

  rules::bingo::Room Room;
  rules::bingo::Gems GemsForCard;
  bingo::Shop Shop;
  rules::bingo::PrizeBoardUpdated Board;
  std::vector<rules::bingo::Player> People;
  std::vector<rules::bingo::Card> Cards;  // mine, in the running match; none: I watch
  std::vector<int> Balls;                 // in their order
  std::vector<Win> Won;
  FIELDS(Room, GemsForCard, Shop, Board, People, Cards, Balls, Won)
  std::optional<ExtraBalls> Extra;  // offered to those who were there

  bool HasBegun = false;  // cards alone are for a match to come

  bool IsRunning() const { return HasBegun; }
  int Players() const { return std::max(int(People.size()), Room.totalUsers); }  // in the room, also who can't be met
  // Whether something of mine is at stake here: cards, in this match or for the next, or an order.
  bool HasStake() const { return !Cards.empty() || Shop.Bought > 0 || Shop.Running.Matches > 0; }
  int64_t CardPrice() const;  // wherever it is told; 0: nowhere yet
  rules::bingo::Goal Goal() const;
  rules::bingo::Gems Gems() const;  // that the balls have brought on my cards
  bool IsTurbo() const { return Room.config.Scheme.find("turbo") != std::string::npos; }
  double Speed() const { return IsTurbo() ? 2 : 1; }

  void Take(const rules::bingo::Joined& joined);
  void Take(const rules::bingo::Left&) { *this = {}; }
  void Take(const rules::bingo::AvailableForPurchaseUpdated& shop);
  void Take(const rules::bingo::AutomaticPurchased& order) { Shop.Running = {order.maxCards, order.pendingMatches}; }
  void Take(const rules::bingo::UpdateFreeCards& told);
  void Take(const rules::bingo::CardHourlyBonusAccepted& told) { Shop.FreeCards += told.cardBonusNode.numCards; }
  void Take(const rules::bingo::OpponentsUpdated& people) { People = people.opponents; }
  void Take(const rules::bingo::PrizeBoardUpdated& board);
  void Take(const rules::bingo::Started& match);
  void Take(const rules::bingo::Updated& match);
  void Take(const rules::bingo::NumberCalled& ball);
  void Take(const rules::bingo::PrizeCalled& prize);
  void Take(const rules::bingo::Ended&);
  void Take(const rules::bingo::ExtraBallOffer& offer);
  void Take(const rules::bingo::ExtraBallResponse& ball);
  void Take(const rules::bingo::ExtraBallRejected&) { Extra.reset(); }
  void Take(const rules::bingo::ExtraBallTimeout&) { Extra.reset(); }

 private:
  void Clear();
};

}  // namespace bingo
