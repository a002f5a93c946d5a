#pragma once
#include <string>
#include <vector>

#include "localportal/accounts/database.h"
#include "localportal/people/residents.h"
#include "quillongames/api/leaderboard/leaderboard.pb.h"

namespace localportal {

// Who has won how many chips, by game and by day. Residents play on while nobody looks, so their place is never empty.
class Leaderboards {
 public:
  using Score = quillongames::api::leaderboard::Score;
  using TimeFrame = quillongames::api::leaderboard::TimeFrame;
  static constexpr const char *WholePortal = "veltragames", *ChipsWon = "chips-won";

  explicit Leaderboards(Portal& portal);

  void Won(int64_t player, const std::string& game, int64_t chips);
  // Of a game, or of the whole portal; best first.
  std::vector<Score> Top(const std::string& prefix, TimeFrame frame, uint64_t count);
  Score Of(const std::string& player, const std::string& prefix, TimeFrame frame);

 private:
  void LetResidentsWin();

  Portal& m_portal;
  Database& m_database;
};

}  // namespace localportal
