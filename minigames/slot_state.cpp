#include "minigames/slot_state.h"

#include <algorithm>

namespace minigames {

MiniSlot::MiniSlot(std::string me, const Match& match)
    : Me(std::move(me)), Bet(int64_t(match.bet())), Prize(int64_t(match.prize_amount())) {
  Pot.Is = int64_t(match.jackpot_amount());
  if (match.has_combination()) Last.Is = FiguresIn(match.combination());
}

void MiniSlot::Take(const MatchEndedEvent& event) {
  Bet = int64_t(event.bet());
  Prize = int64_t(event.prize_amount());
}

void MiniSlot::Take(const JackpotUpdatedEvent& event) {
  Pot.Is = int64_t(event.amount());
  IsHot.Is = event.active();
}

std::optional<MiniSlot::Figures> FiguresIn(const Combination& told) {
  const MiniSlot::Figures figures = {int(told.figure_one()), int(told.figure_two()), int(told.figure_three())};
  const bool areAll = std::ranges::all_of(figures, [](int figure) { return figure >= 1 && figure <= 7; });
  return areAll ? std::optional(figures) : std::nullopt;
}

}  // namespace minigames
