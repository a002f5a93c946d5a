// How residents play poker. They ask one thing before whatever they do: how often do my cards win, if the others hold
// what they pay for?
#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "localportal/tables/poker.h"
#include "rules/cards_told.h"
#include "rules/poker.h"

namespace localportal::poker {

using namespace rules::poker;
using rules::Card, rules::Cards;

namespace {

constexpr int RunOuts = 100;     // that a resident imagines
constexpr double MostHands = 8;  // of which a rival holds the best

// How often these cards win if each rival holds the best of so many hands, as the board stands now.
double ChanceOf(const Cards& mine, const Cards& board, const std::vector<double>& rivals, Mind& mind) {
  Cards unseen;
  for (const auto& card : rules::DeckOf(rules::Ranks(2, 14)))
    if (!std::ranges::count(mine, card) && !std::ranges::count(board, card)) unseen.push_back(card);
  std::array<Card, 7> cards;  // somebody's two, and the board as it may become
  std::ranges::copy(board, cards.begin() + 2);
  const auto valueOf = [&cards](const std::array<Card, 2>& hand, size_t onBoard) {
    std::ranges::copy(hand, cards.begin());
    return StrengthOf(std::span(cards).first(2 + onBoard)).Value;
  };
  int won = 0;
  for (int run = 0; run < RunOuts; ++run) {
    size_t next = 0;
    const auto draw = [&] {
      std::swap(unseen[next], unseen[next + size_t(mind.Below(int(unseen.size() - next)))]);
      return unseen[next++];
    };
    for (size_t i = board.size(); i < 5; ++i) cards[2 + i] = draw();
    const uint32_t own = valueOf({mine[0], mine[1]}, 5);
    const size_t dealt = next;
    won += std::ranges::all_of(rivals, [&](double hands) {
      std::array<Card, 2> best;
      uint32_t most = 0;
      for (int left = int(std::min(hands, MostHands) + mind.Between(0, 1)); left > 0; --left) {
        next = dealt;  // that two rivals may hold the same card changes next to nothing
        const Card first = draw();
        const std::array hand = {first, draw()};
        const uint32_t now = valueOf(hand, board.size());
        if (now > most) best = hand;
        most = std::max(most, now);
      }
      return valueOf(best, 5) <= own;
    });
  }
  return double(won) / RunOuts;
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
  // better their cards: the best of so many hands. Who plays well reads that; bold players believe it less. Before the
  // flop it also counts how many play: two play nearly all that they are dealt.
  const double belief = 1.6 + 2.2 * mind.Skill - 0.6 * mind.Bold;
  const auto starters = std::ranges::count_if(seen.chairs(), [](const auto& one) { return one.player().starter(); });
  const double usual = double(before) + (board.empty() ? 22.0 / double(starters) : 3) * double(blind);
  const auto chanceAt = [&](int64_t bet) {
    std::vector<double> hands;
    for (const auto* rival : rivals) {
      const int64_t has = int64_t(rival->bet().amount());
      const int64_t pays = std::clamp(bet, has, has + int64_t(rival->player().cash()));
      hands.push_back(1 + belief * std::sqrt(double(pays) / usual));
    }
    const double chance = ChanceOf(mine, board, hands, mind);
    return chance + (1 - mind.Skill) * mind.Between(-0.2, 0.2);  // drawn after the run-outs, whatever the compiler
  };

  if (may(wire::PLAYER_ACTION_BET) || may(wire::PLAYER_ACTION_RAISE)) {
    int64_t by = std::max(blind, int64_t(double(pot) * mind.Between(0.3, 0.5 + 0.3 * mind.Bold)) / blind * blind);
    if (price + by > cash * 2 / 3) by = cash - price;  // who would have little left puts in all
    const bool bluffs =
        mind.Between(0, 1) < 0.35 * mind.Bold / double(rivals.size()) && price <= blind && by < cash / 3;
    const bool lurks = mind.Between(0, 1) < 0.3;
    const double fair = 1 / double(rivals.size() + 1);
    if (bluffs || (!lurks && chanceAt(highest + by) > fair + (1 - fair) * (0.62 - 0.2 * mind.Bold))) {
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
  const double later = board.empty() ? 0.9 : 1;  // whoever sees the flop will be asked for more
  return later * chanceAt(0) > double(price) / double(pot) ? Packed(wire::CallRequest()) : waits;
}

}  // namespace localportal::poker
