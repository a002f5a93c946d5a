#include "tables/record/game_record.h"

#include <algorithm>

#include "net/lower.h"

namespace tables {
namespace {

constexpr int64_t LeastVipBet = 500'000;

std::vector<GameRecord>& Records() {
  static std::vector<GameRecord> records;  // filled before main
  return records;
}

// Players stand in the order of this number of their id's UTF-16 letters. Everybody's device computes the same.
int32_t OrderOf(const std::string& id) {
  uint32_t even = 5381, odd = 5381;
  const QString letters = QString::fromStdString(id);
  for (qsizetype i = 0; i < letters.size(); ++i) {
    uint32_t& sum = i % 2 == 0 ? even : odd;
    sum = (sum * 33) ^ letters[i].unicode();
  }
  return int32_t(even + odd * 1566083941u);
}

template <class Test>
const GameRecord* FindIf(Test test) {
  const auto found = std::find_if(Records().begin(), Records().end(), test);
  return found == Records().end() ? nullptr : &*found;
}

}  // namespace

const std::vector<GameRecord>& GameRecord::All() { return Records(); }
const GameRecord* GameRecord::Find(const std::string& id) {
  return FindIf([name = net::Lower(id)](const GameRecord& one) { return one.Id == name; });
}
const GameRecord* GameRecord::Find(liveops_api::GameType type) {
  return FindIf([type](const GameRecord& one) { return one.Type == type; });
}
void GameRecord::Add(GameRecord record) { Records().push_back(std::move(record)); }

const Seating* GameRecord::SeatingOf(const rules::Choice& choice) const {
  const auto found = std::find_if(Seatings.begin(), Seatings.end(), [&](const Seating& seating) {
    return std::all_of(seating.Chosen.begin(), seating.Chosen.end(),
                       [&](const auto& option) { return choice[option.first] == option.second; });
  });
  return found == Seatings.end() ? nullptr : &*found;
}

const quillongames::api::game::group::Preset* GameRecord::PresetOf(
    const rules::Choice& choice, const std::vector<quillongames::api::game::group::Preset>& presets) const {
  const auto found = std::find_if(presets.begin(), presets.end(), [&, meant = Offer.Meant(choice)](const auto& preset) {
    return Choose && Choose(preset.match_options(), preset.group_options().capacity()) == meant;
  });
  return found == presets.end() ? nullptr : &*found;
}

bool GameRecord::IsVip(int64_t bet) const { return HasVipTables && bet >= LeastVipBet; }
bool GameRecord::IsVipAccess(const rules::Choice& choice) const { return AccessTo && AccessTo(choice) >= LeastVipBet; }

MatchData WithPlayers(const GameRecord& record, const rules::Choice& choice, std::vector<MatchData::Player> players,
                      bool isStarted, uint32_t capacity) {
  std::sort(players.begin(), players.end(),
            [](const auto& one, const auto& other) { return OrderOf(one.playerId) < OrderOf(other.playerId); });
  const Seating* seating = record.SeatingOf(choice);
  return {.choice = choice,
          .betValue = choice.Bet,
          .isStarted = isStarted,
          .players = std::move(players),
          .HasTeams = seating && seating->HasTeams,
          .Seats = seating ? seating->Seats : capacity};
}

}  // namespace tables
