#pragma once
#include <array>

#include "quillongames/api/game/minislot/minislot.pb.h"
#include "tables/frame/aside.h"
#include "tables/service/gate.h"

namespace minigames {

using namespace quillongames::api::minislot;

// The mini slot as its player knows it: how the last spin has ended. Its figures come with the answer to a spin.
struct MiniSlot {
  using Snapshot = Match;
  using Pushed = tables::Messages<MatchCreatedEvent, MatchStartedEvent, MatchEndedEvent, PlayerCashChargedEvent,
                                  PlayerCashPaidEvent, JackpotUpdatedEvent, JackpotWonEvent, JackpotGivenEvent>;
  using Figures = std::array<int, 3>;  // 1 to 7

  MiniSlot() = default;
  MiniSlot(std::string me, const Match& match);

  void Take(const MatchCreatedEvent&) {}
  void Take(const MatchStartedEvent& event) { Bet = int64_t(event.bet()); }
  void Take(const MatchEndedEvent& event);
  void Take(const PlayerCashChargedEvent&) {}
  void Take(const PlayerCashPaidEvent&) {}
  void Take(const JackpotUpdatedEvent& event);
  void Take(const JackpotWonEvent&) {}
  void Take(const JackpotGivenEvent&) {}
  bool operator==(const MiniSlot&) const = default;

  bool MayPlay() const { return true; }

  std::string Me;
  int64_t Bet = 0, Prize = 0;
  tables::Aside<int64_t> Pot;
  tables::Aside<bool> IsHot;
  tables::Aside<std::optional<Figures>> Last;
};

// None if one of them is missing.
std::optional<MiniSlot::Figures> FiguresIn(const Combination& told);

}  // namespace minigames
