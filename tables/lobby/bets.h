#pragma once
#include <string>

#include "tables/record/game_record.h"

namespace tables {

enum class TableCategory { Normal = 0, VIP = 1, SUPERVIP = 2 };

// How precious a stake makes a table.
TableCategory GetTableCategory(const GameRecord& game, int64_t bet);
// The lowest and the highest stake that a category is announced with.
std::pair<int64_t, int64_t> GetVipRange(TableCategory category);
// Rooms that only take such stakes say so in their id.
bool IsVipRoom(const std::string& roomId);

// Whether the operators let players watch this game's tables.
bool MayWatch(const GameRecord& game);

// The text key for a refusal: the backend names it by a number.
std::string GetErrorCodeKey(const std::string& error);
// Whether nobody has answered a call that failed so: the line is dead, and nothing was refused.
bool IsLineDead(const std::string& error);
// Until what a lobby needs is asked for once more.
constexpr double SecondsToNextTry = 5;
// Tells why it failed in the player's language, at the screen's edge.
void TellFailure(const std::string& error);

// Who sits down at precious tables is asked whether they mean it, the first two times for each way there.
enum class VipConfirmationFrom { QuickPlay = 0, RoomsList = 1 };
bool TakeVipConfirmation(VipConfirmationFrom from);

}  // namespace tables
