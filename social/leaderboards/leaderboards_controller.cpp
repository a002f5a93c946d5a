#include "social/leaderboards/leaderboards_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/game_names.h"
#include "engine/ask.h"
#include "friends/known_people.h"
#include "liveops/live_ops_service.h"
#include "net/session_service.h"
#include "portal/lobby/game_names.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "social/people/names.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {

using friends::KnownPeople;

namespace {

void TrackRanking(const std::string& action) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(
      "feature.leaderboards." + action, "Leaderboards", telemetry::TriggerType::User);
}

leaderboard::TimeFrame FrameOf(LeaderboardsController::LeaderboardsViewState period) {
  using State = LeaderboardsController::LeaderboardsViewState;
  return period == State::Weekly    ? leaderboard::TIME_FRAME_WEEKLY
         : period == State::Monthly ? leaderboard::TIME_FRAME_MONTHLY
                                    : leaderboard::TIME_FRAME_ALL_TIME;
}

}  // namespace

int LeaderboardsController::PercentOf(uint64_t rank, uint64_t total) {
  if (rank == 0 || total == 0) return 0;
  return int(std::clamp<uint64_t>(rank * 100 / total, 1, 100));
}

QVariantMap LeaderboardsController::GameOf(const std::string& prefix) {
  const auto titleOf = [](const std::string& name) {
    return "LEADERBOARDS_" + QString::fromStdString(name).toUpper().toStdString();
  };
  const std::string title = titleOf(prefix.empty() ? PortalPrefix : prefix);
  QVariantMap game{{QStringLiteral("prefix"), QString::fromStdString(prefix)},
                   {QStringLiteral("title"), QString::fromStdString(title)},
                   {QStringLiteral("picture"), QStringLiteral("trophy")},
                   {QStringLiteral("hue"), QStringLiteral("blue")}};
  const auto& looks =
      engine::App::Current().Get<portal::LobbyShortcutsVisualConfig>().GetShortcut(core::TypeNamed(prefix));
  // A game that this client doesn't know counts towards the ranking of all.
  if (shell::MobileLocalization::Get(title).empty())
    game[QStringLiteral("title")] =
        QString::fromStdString(looks.gameTitle.empty() ? titleOf(PortalPrefix) : looks.gameTitle);
  if (!looks.gamePicture.empty()) {
    game[QStringLiteral("picture")] = QString::fromStdString(looks.gamePicture);
    game[QStringLiteral("hue")] = QString::fromStdString(looks.hue);
  }
  return game;
}

QVariantMap LeaderboardsController::Described(const Entry& entry) {
  auto& app = engine::App::Current();
  auto shown = FaceOf(app.Get<KnownPeople>().Find(entry.PlayerId));
  shown[QStringLiteral("place")] = qulonglong(entry.Position);
  shown[QStringLiteral("chips")] = QString::fromStdString(shell::Beautifully(entry.Chips));
  return shown;
}

void LeaderboardsController::Awake() {
  TrackRanking("open");
  m_game = GameOf(m_prefix);
  On("BTN_BackButton", [this] { GoBack(); });
  OnSelect("TAB_Period", [this](int period) {
    if (int(m_period) == period) return;
    Set(m_period, LeaderboardsViewState(period));
    UpdateRankings();
  });
  On("BTN_Again", [this] {
    UpdateRankings();
    if (m_games.isEmpty()) ListGames();
  });
  On("BTN_Games", [this] { Set(m_isChoosing, !m_isChoosing); });
  OnSelect("BTN_Game", [this](int index) {
    const auto game = m_games.value(index).toMap();
    OnRankingGameSelected(game[QStringLiteral("prefix")].toString().toStdString(),
                          game[QStringLiteral("board")].toString().toStdString());
  });
  const auto open = [](const Entry& entry, bool isTracked) {
    const auto person = engine::App::Current().Get<KnownPeople>().Find(entry.PlayerId);
    if (person.Username.empty()) return;
    if (isTracked) TrackRanking("open_profile");
    engine::App::Current().Get<core::UiBus>().Send(
        shell::OnOpenUserProfileRequest{.id = person.UserId, .name = person.Username});
  };
  OnSelect("BTN_Player", m_players, [open](const Entry& entry) { open(entry, true); });
  OnSelect("BTN_TopPlayer", m_best, [open](const Entry& entry) { open(entry, false); });
  Get<KnownPeople>().OnLearnt(this, [this] {
    ShowPodium();
    m_players.UpdateRows();
  });
  UpdateRankings();
  ListGames();
}

// All are asked for at once.
engine::Routine LeaderboardsController::ListGames() {
  const auto all = Get<liveops::LiveOpsService>().GetLeaderboards();
  if (!all) co_return;
  std::vector<engine::Routine> asked;
  for (const auto& prefix : all->prefixes()) asked.push_back(ListBoards(prefix));
  for (const auto& one : asked) co_await one;
  m_games.clear();
  for (const auto& prefix : all->prefixes())
    for (const auto& board : m_boards[prefix].leaderboard()) {
      auto game = GameOf(board.prefix());
      game[QStringLiteral("board")] = QString::fromStdString(board.name());
      m_games.append(game);
    }
  Q_EMIT changed();
}

engine::Routine LeaderboardsController::ListBoards(std::string prefix) {
  leaderboard::ListRequest request;
  request.set_prefix(prefix);
  const auto answer = co_await engine::Ask(&LeaderboardService::List, request);
  m_boards[prefix] = answer.Data;
}

void LeaderboardsController::OnRankingGameSelected(const std::string& prefix, const std::string& name) {
  if (prefix.empty()) return;
  TrackRanking("tap_game." + prefix);
  m_prefix = prefix;
  m_name = name;
  m_game = GameOf(prefix);
  Set(m_isChoosing, false);
  Q_EMIT changed();
  UpdateRankings();
}

void LeaderboardsController::GoBack() {
  if (m_prefix == PortalPrefix) return Unload();
  m_prefix = PortalPrefix;
  m_name = ChipsWon;
  m_game = GameOf(m_prefix);
  m_isChoosing = false;
  Q_EMIT changed();
  UpdateRankings();
}

void LeaderboardsController::UpdateRankings() {
  for (const auto& one : m_reading) one.Stop();  // only the last one asked for counts
  Set(m_isReading, true);
  m_reading = {ReadOwn(), ReadBest()};
}

engine::Routine LeaderboardsController::ReadOwn() {
  leaderboard::PlayerScoreRequest own;
  own.set_prefix(m_prefix);
  own.set_name(m_name);
  own.set_player_id(Get<net::SessionService>().UserId());
  own.set_time_frame(FrameOf(m_period));
  m_me = FaceOf({own.player_id(), {}, Get<profile::UserSessionData>().UserAvatar});
  Q_EMIT changed();
  const auto score = (co_await engine::Ask(&LeaderboardService::GetUserRanking, own)).Data.score();
  m_me[QStringLiteral("place")] = qulonglong(score.rank());
  m_me[QStringLiteral("percent")] = PercentOf(score.rank(), score.total());
  m_me[QStringLiteral("chips")] = QString::fromStdString(shell::Beautifully(int64_t(score.value())));
  Q_EMIT changed();
}

engine::Routine LeaderboardsController::ReadBest() {
  leaderboard::TopNRequest best;
  best.set_prefix(m_prefix);
  best.set_name(m_name);
  best.set_n(RankingLength);
  best.set_time_frame(FrameOf(m_period));
  const auto top = co_await engine::Ask(&LeaderboardService::GetTopN, best);
  m_isReading = false;
  m_hasFailed = !top;
  if (!top) {
    m_best.Show({});
    m_players.ClearData();
    m_hasPlayers = false;
    ShowPodium();
    co_return;
  }
  std::vector<Entry> entries;
  for (const auto& one : top.Data.scores()) entries.push_back({one.player_id(), int64_t(one.value()), one.rank()});
  const auto others = entries.begin() + std::min<ptrdiff_t>(TopPlayersLength, ptrdiff_t(entries.size()));
  m_best.Show({entries.begin(), others});
  m_hasPlayers = !entries.empty();
  ShowPodium();
  m_players.SetCellData({others, entries.end()});
}

void LeaderboardsController::ShowPodium() {
  m_podium.clear();
  for (const auto& entry : m_best.All()) m_podium.append(Described(entry));
  Q_EMIT changed();
}

}  // namespace social
