#pragma once
#include <QtCore/QVariant>
#include <map>
#include <vector>

#include "shell/module_controller.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "social/leaderboards/leaderboard_service.h"

namespace social {

// The best players of the portal and of each game: for ever, this month and this week; and the player's own place. It
// begins with the whole portal and the games to choose from; the way back leads there first.
class LeaderboardsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(LeaderboardsViewState period MEMBER m_period NOTIFY changed)
  Q_PROPERTY(QVariantMap game MEMBER m_game NOTIFY changed)  // {prefix, title, picture, hue}; title is a text key
  Q_PROPERTY(QVariantList games MEMBER m_games NOTIFY changed)
  Q_PROPERTY(bool isChoosing MEMBER m_isChoosing NOTIFY changed)  // the games are shown, and not the players
  Q_PROPERTY(bool isReading MEMBER m_isReading NOTIFY changed)
  Q_PROPERTY(QVariantList podium MEMBER m_podium NOTIFY changed)  // {id, name, avatar, chips, place}
  Q_PROPERTY(shell::ScrollRows* players READ Players CONSTANT)    // those after the podium
  Q_PROPERTY(bool hasPlayers MEMBER m_hasPlayers NOTIFY changed)
  Q_PROPERTY(bool hasFailed MEMBER m_hasFailed NOTIFY changed)
  // {id, name, avatar}; once they are read, also chips, place (0: none) and percent.
  Q_PROPERTY(QVariantMap me MEMBER m_me NOTIFY changed)

 public:
  enum class LeaderboardsViewState { Global = 0, Monthly = 1, Weekly = 2 };
  Q_ENUM(LeaderboardsViewState)

  static constexpr const char *PortalPrefix = "veltragames", *ChipsWon = "chips-won";
  static constexpr int RankingLength = 50, TopPlayersLength = 3;

  using ModuleController::ModuleController;

  // "TOP 4%": of so many players, the part that is at least as good. None without a place.
  static int PercentOf(uint64_t rank, uint64_t total);

 private:
  struct Entry {
    std::string PlayerId;
    int64_t Chips = 0;
    uint64_t Position = 0;
  };
  class List : public shell::ReuseScroller::BaseController<Entry> {
    using BaseController::BaseController;
    QVariant UpdateContent(const Entry& entry) override { return Described(entry); }
  };

  shell::ScrollRows* Players() { return &m_players; }
  void Awake() override;
  static QVariantMap Described(const Entry& entry);
  static QVariantMap GameOf(const std::string& prefix);
  engine::Routine ListGames();
  engine::Routine ListBoards(std::string prefix);
  void OnRankingGameSelected(const std::string& prefix, const std::string& name);
  void GoBack();
  void UpdateRankings();
  engine::Routine ReadOwn();
  engine::Routine ReadBest();
  void ShowPodium();

  std::string m_prefix = PortalPrefix, m_name = ChipsWon;
  shell::Listed<Entry> m_best{&Entry::PlayerId};
  List m_players{&Entry::PlayerId};
  std::map<std::string, leaderboard::ListResponse> m_boards;  // by the game's prefix
  std::vector<engine::Routine> m_reading;
  LeaderboardsViewState m_period = LeaderboardsViewState::Global;
  QVariantMap m_game, m_me;
  QVariantList m_games, m_podium;
  bool m_isChoosing = false, m_isReading = true, m_hasPlayers = false, m_hasFailed = false;
};

}  // namespace social
