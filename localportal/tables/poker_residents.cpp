// How residents play poker.
#include <algorithm>
#include <cmath>

#include "localportal/tables/poker.h"
#include "rules/cards_told.h"

namespace localportal::poker {

using namespace rules::poker;
using rules::Card, rules::Cards;

namespace {

constexpr int RunOuts = 200;  // that a resident imagines

// How often these cards win against so many unknown hands.
double ChanceOf(const Cards& mine, const Cards& board, int rivals, Mind& mind) {
  Cards unseen;
  for (const auto& card : rules::DeckOf(rules::Ranks(2, 14)))
    if (!std::ranges::count(mine, card) && !std::ranges::count(board, card)) unseen.push_back(card);
  const auto value = [](const Cards& hand, const Cards& table) {
    Cards all = table;
    all.insert(all.end(), hand.begin(), hand.end());
    return StrengthOf(Best(all)).Value;
  };
  double won = 0;
  for (int run = 0; run < RunOuts; ++run) {
    Cards table = board;
    size_t next = 0;
    const auto draw = [&] {
      std::swap(unseen[next], unseen[next + size_t(mind.Below(int(unseen.size() - next)))]);
      return unseen[next++];
    };
    while (table.size() < 5) table.push_back(draw());
    const uint32_t own = value(mine, table);
    bool isBest = true;
    for (int rival = 0; rival < rivals && isBest; ++rival) {
      const Card first = draw();
      isBest = value({first, draw()}, table) <= own;
    }
    won += isBest;
  }
  return won / RunOuts;
}

}  // namespace

Any NextCall(const wire::MatchSnapshot& seen, int seat, Mind& mind) {
  const auto& me = seen.chairs(seat).player();
  const auto may = [&me](wire::PlayerAction action) { return std::ranges::count(me.allowed_actions(), action) > 0; };
  if (me.allowed_actions().empty()) return {};
  if (may(wire::PLAYER_ACTION_SHOW_HAND)) {
    if (!mind.StandsIn && mind.Between(0, 1) < 0.2 + 0.4 * mind.Bold) return Packed(wire::ShowHandRequest());
    return Packed(wire::HideHandRequest());
  }
  const Any waits = may(wire::PLAYER_ACTION_CHECK) ? Packed(wire::CheckRequest()) : Packed(wire::FoldRequest());
  if (mind.StandsIn) return waits;

  int64_t highest = 0, pot = 0;
  int rivals = 0;
  for (const auto& chair : seen.chairs()) {
    highest = std::max(highest, int64_t(chair.bet().amount()));
    rivals += chair.id() != seat && chair.player().starter() && !chair.player().folded();
  }
  const int64_t cash = int64_t(me.cash()), blind = int64_t(seen.settings().big_blind_amount());
  const int64_t paid = int64_t(seen.chairs(seat).bet().amount()), price = std::min(cash, highest - paid);
  for (const auto& one : seen.pots()) pot += int64_t(one.amount());
  for (const auto& chair : seen.chairs()) pot += std::min(int64_t(chair.bet().amount()), paid + price);  // can be won
  double chance = ChanceOf(rules::CardsFrom(me.hand().cards()), rules::CardsFrom(seen.community_cards()), rivals, mind);
  chance += (1 - mind.Skill) * mind.Between(-0.15, 0.15);  // drawn after the run-outs, whatever the compiler
  const double fair = 1.0 / (rivals + 1);
  const bool bluffs = mind.Between(0, 1) < 0.03 + 0.05 * mind.Bold;
  const bool isStrong = chance > fair + (1 - fair) * (0.45 - 0.2 * mind.Bold) && mind.Between(0, 1) < 0.75;
  if ((may(wire::PLAYER_ACTION_BET) || may(wire::PLAYER_ACTION_RAISE)) && (isStrong || (bluffs && price <= blind))) {
    int64_t by = std::max(blind, int64_t(double(pot) * mind.Between(0.35, 0.8)) / blind * blind);
    // Who would have little left puts in all, if that is worth it.
    if (price + by > cash * 2 / 3) by = chance > 0.7 || cash <= price + blind ? cash - price : blind;
    if (may(wire::PLAYER_ACTION_BET)) {
      wire::BetRequest bet;
      bet.set_amount(uint64_t(by));
      return Packed(bet);
    }
    wire::RaiseRequest raise;
    raise.set_increment(uint64_t(by));
    return Packed(raise);
  }
  if (price == 0) return waits;
  // Whoever bets much beside what there is holds better cards than chance deals.
  const double respect = (0.2 - 0.1 * mind.Bold) * std::pow(double(price) / double(pot), 2);
  return chance > double(price) / double(pot + price) + respect ? Packed(wire::CallRequest()) : waits;
}

}  // namespace localportal::poker
