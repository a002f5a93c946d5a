// How residents play poker. They ask one thing before whatever they do: how often do my cards win, if the others hold
// what they pay for?
#include <algorithm>

#include "localportal/tables/poker.h"
#include "rules/cards_told.h"
#include "rules/poker.h"

namespace localportal::poker {

using namespace rules::poker;
using rules::Card, rules::Cards;

namespace {

constexpr int RunOuts = 100;     // that a resident imagines
constexpr double MostHands = 5;  // of which a rival holds the best

// How often these cards win if each rival holds the best of so many hands, as the board stands now.
double ChanceOf(const Cards& mine, const Cards& board, const std::vector<double>& rivals, Mind& mind) {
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
    const size_t dealt = next;
    won += std::ranges::all_of(rivals, [&](double hands) {
      Cards best;
      uint32_t most = 0;
      for (int left = int(std::min(hands, MostHands) + mind.Between(0, 1)); left > 0; --left) {
        next = dealt;  // that two rivals may hold the same card changes next to nothing
        const Card first = draw();
        const Cards hand = {first, draw()};
        const uint32_t now = value(hand, board);
        if (now > most) best = hand;
        most = std::max(most, now);
      }
      return value(best, table) <= own;
    });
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

  const Cards mine = rules::CardsFrom(me.hand().cards()), board = rules::CardsFrom(seen.community_cards());
  const int64_t cash = int64_t(me.cash()), blind = int64_t(seen.settings().big_blind_amount());
  int64_t highest = 0, before = 0;  // before: what lay in the pots when this round began
  std::vector<const wire::Chair*> rivals;
  for (const auto& chair : seen.chairs()) {
    highest = std::max(highest, int64_t(chair.bet().amount()));
    if (chair.id() != seat && chair.player().starter() && !chair.player().folded()) rivals.push_back(&chair);
  }
  for (const auto& one : seen.pots()) before += int64_t(one.amount());
  const int64_t paid = int64_t(seen.chairs(seat).bet().amount()), price = std::min(cash, highest - paid);
  int64_t pot = before + price;
  for (const auto& chair : seen.chairs()) pot += std::min(int64_t(chair.bet().amount()), paid + price);  // can be won

  // How often these cards win if each rival pays up to this bet. The more they pay beside what there was to win, the
  // better their cards: the best of so many hands. Bold players believe it less.
  const auto chanceAt = [&](int64_t bet) {
    std::vector<double> hands;
    for (const auto* rival : rivals) {
      const int64_t has = int64_t(rival->bet().amount());
      const int64_t pays = std::clamp(bet, has, has + int64_t(rival->player().cash()));
      hands.push_back(1 + (4 - 1.5 * mind.Bold) * double(pays) / double(before + 3 * blind));
    }
    const double chance = ChanceOf(mine, board, hands, mind);
    return chance + (1 - mind.Skill) * mind.Between(-0.15, 0.15);  // drawn after the run-outs, whatever the compiler
  };

  if (may(wire::PLAYER_ACTION_BET) || may(wire::PLAYER_ACTION_RAISE)) {
    int64_t by = std::max(blind, int64_t(double(pot) * mind.Between(0.3, 0.7)) / blind * blind);
    if (price + by > cash * 2 / 3) by = cash - price;  // who would have little left puts in all
    const bool bluffs = mind.Between(0, 1) < 0.12 + 0.1 * mind.Bold && price <= blind && by < cash / 3;
    const bool lurks = mind.Between(0, 1) < 0.4 && board.size() < 5;
    const double fair = 1 / double(rivals.size() + 1);
    if (bluffs || (!lurks && chanceAt(highest + by) > fair + 0.25)) {
      if (may(wire::PLAYER_ACTION_BET)) {
        wire::BetRequest bet;
        bet.set_amount(uint64_t(by));
        return Packed(bet);
      }
      wire::RaiseRequest raise;
      raise.set_increment(uint64_t(by));
      return Packed(raise);
    }
  }
  if (price == 0) return waits;
  return chanceAt(0) > double(price) / double(pot) ? Packed(wire::CallRequest()) : waits;
}

}  // namespace localportal::poker
