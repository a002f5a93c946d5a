#include <algorithm>

#include "net/any.h"
#include "poker/state.h"
#include "shell/texts/text_table.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace poker {
namespace {

using shell::operator""_text;

// A table goes by its limit, whatever else another portal plays there.
rules::Choice PlayedAt(const MatchSettings& settings, uint32_t = 0) {
  const auto& rooms = rules::poker::Rooms();
  const auto room = std::ranges::find(rooms, int64_t(settings.bet_limit()), &rules::poker::Room::Limit);
  return room == rooms.end() ? rules::Choice() : rules::Choice{{{"mode", room->Name}}};
}

// A new table must be all that the player was told.
std::optional<rules::Choice> PresetFor(const tables::Any& options, uint32_t) {
  const auto settings = net::ConvertFromAny<MatchSettings>(options);
  if (!settings) return std::nullopt;
  const auto choice = PlayedAt(*settings);
  const auto& room = rules::poker::RoomOf(choice);
  const bool isAsTold = int64_t(settings->access_amount()) == room.Access &&
                        int64_t(settings->big_blind_amount()) == room.BigBlind &&
                        int(settings->turn_time()) == room.TurnSeconds;
  return isAsTold ? std::optional(choice) : std::nullopt;
}

const tables::Introduces<MatchDescriptor> record(
    {.Id = "poker",
     .Type = tables::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM,
     .Scene = "PokerTable",
     .Offer = rules::poker::Offered(),
     .TutorialScene = "PokerTutorialScene",
     .HasVipTables = false,
     .ClosesTables = false,
     .OldSeatQuestion = "POKER_OLD_SEAT"_text,
     .AccessTo = [](const rules::Choice& choice) { return uint32_t(rules::poker::RoomOf(choice).Access); },
     .ReadRoom = tables::ReadPokerRoom,
     .RoomFilters = tables::PokerRoomFilters(),
     .Choose = PresetFor},
    PlayedAt);
const tables::Plays<State> plays("poker");

}  // namespace
}  // namespace poker
