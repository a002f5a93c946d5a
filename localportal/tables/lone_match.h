#pragma once
#include <gtest/gtest.h>

#include "localportal/tables/hosts.h"

namespace localportal {

// A match without a table around it, for tests: nothing takes time, and nobody's chips move.
class LoneMatch {
 public:
  LoneMatch(const std::string& game, const Preset& preset, uint64_t seed, int64_t pot = 0)
      : Is(GameKind::Named(game)->Make()) {
    Game::Deal deal;
    deal.MatchId = "match";
    deal.Bet = preset.Chosen.Bet;
    deal.Options = preset.Options;
    deal.Began = 1;
    deal.Seed = seed;
    deal.Pot = pot;
    for (int seat = 0; seat < preset.Seats; ++seat) deal.Seats.push_back({std::to_string(10 + seat), "", 1'000'000});
    Is->GatherFor(deal);
    Do([&](Effects& effects) { Is->StartFor(deal, effects); });
  }

  const std::unique_ptr<Game> Is;
  std::vector<Effects::Effect> Told;  // what the last step has brought about

  bool IsOver() const { return Is->InTurn().IsOver; }
  // Who has to move; nobody in a pause.
  int Asked() const { return Is->InTurn().Seats.empty() ? Effects::Nobody : Is->InTurn().Seats.front(); }

  void Do(const std::function<void(Effects&)>& step) {
    Effects effects(int(Is->Dealt().Seats.size()));
    step(effects);
    Told = std::move(effects.List);
  }
  void Go() {
    Do([this](Effects& effects) { Is->Go(effects); });
  }
  void Move(int seat, const Any& move) {
    Do([&](Effects& effects) { EXPECT_FALSE(Is->Play(seat, move, effects).Refused()) << move.type_url(); });
  }
  // What this seat does if a resident sits there.
  Any Play(int seat, Mind& mind) {
    const Any move = Is->Choose(seat, Is->Snapshot(seat, {}), mind);
    Move(seat, move);
    return move;
  }
  // The next step, whatever it is.
  void GoOn(Mind& mind) { Asked() == Effects::Nobody ? Go() : void(Play(Asked(), mind)); }

  // What this viewer was told of the last step.
  template <class Event>
  std::vector<Event> Heard(int viewer = Effects::Nobody) const {
    std::vector<Event> heard;
    for (const auto& effect : Told)
      if (Event event; !effect.Seen.empty() && effect.Seen.at(size_t(viewer + 1)).UnpackTo(&event))
        heard.push_back(event);
    return heard;
  }
};

}  // namespace localportal
