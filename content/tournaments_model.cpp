#include "content/tournaments_model.h"

#include <algorithm>
#include <charconv>

#include "content/csv_reader.h"
#include "engine/loop.h"

namespace content {
namespace {

enum Column { POS_COLUMN, USERID_COLUMN, USERNAME_COLUMN, CHIPS_COLUMN };

bool ReadNumber(std::string text, int64_t& number) {
  std::erase(text, '.');  // between thousands
  const char* end = text.data() + text.size();
  const auto [last, error] = std::from_chars(text.data(), end, number);
  return error == std::errc() && last == end;
}

}  // namespace

bool TournamentsModel::IsFinished() const {
  return std::chrono::floor<std::chrono::seconds>(engine::Loop::Current().Utc()) >= EndDate;
}

std::optional<std::vector<LeaderboardsPlayerModel>> TournamentsModel::ReadRanking(const std::string& csv) {
  const auto grid = CSVReader::SplitCsvGrid(csv);
  if (!grid.At(CHIPS_COLUMN, 0)) return std::nullopt;
  std::vector<LeaderboardsPlayerModel> ranking;
  for (size_t row = 1; row + 2 < grid.Rows(); ++row) {
    auto& player = ranking.emplace_back();
    player.id = grid.Text(USERID_COLUMN, row);
    player.name = grid.Text(USERNAME_COLUMN, row);
    if (!ReadNumber(grid.Text(POS_COLUMN, row), player.position) ||
        !ReadNumber(grid.Text(CHIPS_COLUMN, row), player.chips))
      return std::nullopt;
  }
  return ranking;
}

}  // namespace content
