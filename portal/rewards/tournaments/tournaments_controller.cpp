#include "portal/rewards/tournaments/tournaments_controller.h"

#include "content/remote_service.h"
#include "net/session_service.h"
#include "portal/rewards/countdown_texts.h"
#include "shell/for_qml.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "shell/toolkit/player/player_name.h"
#include "shell/ui/pictures.h"

namespace portal {

using content::TournamentsModel;
using shell::MobileLocalization;

namespace {

constexpr const char* PREFIX_TAB_NAME = "TAB_";
constexpr std::array Hues = {"coral", "blue", "green", "violet", "teal", "amber"};  // for players without a picture

struct ShownPlayer {
  int64_t position = 0;
  std::string id, name, chips, hue;
  bool isMe = false;
  FIELDS(position, id, name, chips, hue, isMe)
};

QString Text(const std::string& key) { return QString::fromStdString(MobileLocalization::Get(key)); }

// Games whose picture has another name. Several games share the trophy, as does one without a picture.
QString LogoOf(const std::string& gameType) {
  static const std::map<QString, QString> others = {{QStringLiteral("poker"), QStringLiteral("holdem")},
                                                    {QStringLiteral("jogodobicho"), QStringLiteral("parrot")}};
  const QString type = QString::fromStdString(gameType).toLower();
  const auto other = others.find(type);
  const QString name = other == others.end() ? type : other->second;
  return shell::Pictures::Knows(name) ? name : QStringLiteral("trophy");
}

}  // namespace

void TournamentsController::Awake() {
  for (const char* way : {"BTN_OutsideClose", "BTN_BackButton"}) On(way, [this] { Unload(); });
  m_tournaments = Get<content::RemoteService>().ActiveTournaments();
  if (m_tournaments.empty()) return;
  if (m_tournaments.size() > 1)
    for (size_t i = 0; i < m_tournaments.size(); ++i) {
      const auto& tournament = m_tournaments[i];
      const QString finished = tournament.IsFinished() ? QStringLiteral(" (%1)").arg(Text("FINISHED")) : QString();
      const std::string name = PREFIX_TAB_NAME + tournament.TitleKey;
      m_tabs.append(QVariantMap{{QStringLiteral("name"), QString::fromStdString(name)},
                                {QStringLiteral("text"), Text(tournament.TitleKey) + finished}});
      On(name, [this, i] { ShowTournamentInfo(int(i)); });
    }
  ShowTournamentInfo(0);
}

void TournamentsController::ShowTournamentInfo(int index) {
  const auto& tournament = m_tournaments[size_t(index)];
  m_current = index;
  m_title = Text(tournament.TitleKey);
  m_logo = LogoOf(tournament.GameType);
  m_ranking.clear();
  const auto& myself = Get<net::SessionService>().UserId();
  for (const auto& player : tournament.Ranking) {
    m_ranking.append(shell::ForQml(ShownPlayer{.position = player.position,
                                               .id = player.id,
                                               .name = shell::PlayerName(player.id, player.name),
                                               .chips = shell::ToQuantityFormatString(player.chips),
                                               .hue = Hues[size_t(m_ranking.size()) % Hues.size()],
                                               .isMe = player.id == myself}));
  }
  m_podium = m_ranking.mid(0, 3);
  m_countdown.Stop();
  m_countdown = RemainTimeLoop(tournament.EndDate);
  Q_EMIT changed();
}

engine::Routine TournamentsController::RemainTimeLoop(std::chrono::sys_seconds endDate) {
  for (;;) {
    const auto left = std::chrono::ceil<std::chrono::seconds>(endDate - engine::Loop::Current().Utc()).count();
    const std::string time = InFull(left);
    SetRemainingTime(time);
    if (time.empty()) break;
    co_await engine::Seconds(1);
  }
}

void TournamentsController::SetRemainingTime(const std::string& time) {
  m_timeLabel = Text(time.empty() ? "TOURNAMENT_FINISH" : "TOURNAMENT_TIME_REMAINING").toUpper();
  Set(m_time, QString::fromStdString(time));
}

}  // namespace portal
