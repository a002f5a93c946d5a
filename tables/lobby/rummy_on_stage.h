// A game for the tests of this room, which sees none: what rummy's own room tells of it.
#pragma once
#include "quillongames/api/game/rummy/rummy.pb.h"
#include "tables/record/game_record.h"

namespace tables {

inline rules::Choice ChoiceOfRummy(const quillongames::api::game::rummy::Options& options, uint32_t) {
  return {{{"players", options.max_members() == 2 ? "1_VS_1" : "1_VS_1_VS_1_VS_1"},
           {"points", options.points() ? std::to_string(options.points()) : "EXPRESS"}},
          uint32_t(options.bet())};
}

inline GameRecord RecordOfRummy() {
  return {
      .Id = "rummy",
      .Type = liveops_api::GAME_TYPE_RUMMY,
      .Scene = "ProbeScene",
      .Offer = {.Options = {{"players", {"1_VS_1", "1_VS_1_VS_1_VS_1"}},
                            {"points", {"EXPRESS", "50", "100", "150", "200"}}},
                .Bets = {100, 500, 1'000, 5'000, 10'000, 50'000, 100'000, 500'000, 1'000'000},
                .Ranges = {{1'000, "BET_LOW"}, {10'000, "BET_MIDDLE"}, {100'000, "BET_HIGH"}, {1'000'000, "BET_VIP"}}},
      .Seatings = {{"1vs1", {{"players", "1_VS_1"}}, 2}, {"UpTo4", {{"players", "1_VS_1_VS_1_VS_1"}}, 4}}};
}

}  // namespace tables
