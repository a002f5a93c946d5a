#include "portal/rewards/tournaments/tournaments_controller.h"

#include "content/remote_service.h"
#include "core/event_bus.h"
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
QString TitleOf(const TournamentsModel& tournament) {
  return QString::fromStdString(MobileLocalization::GetOr(tournament.TitleKey, MobileLocalization::Get("TOURNAMENTS")));
}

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
  Get<core::UiBus>().On<content::OnTournamentArrived>(this, [this](const auto&) { ShowTournaments(); });
  ShowTournaments();
  Get<content::RemoteService>().ReadTournaments();
}

// Who looks at one goes on looking at it when the list arrives anew.
void TournamentsController::ShowTournaments() {
  const std::string shown = m_tournaments.empty() ? std::string() : m_tournaments[size_t(m_current)].TitleKey;
  m_tournaments = Get<content::RemoteService>().ActiveTournaments();
  m_tabs.clear();
  for (const auto& tournament : m_tournaments) {
    if (m_tournaments.size() == 1) break;
    const QString finished = tournament.IsFinished() ? QStringLiteral(" (%1)").arg(Text("FINISHED")) : QString();
    const std::string name = PREFIX_TAB_NAME + tournament.TitleKey;
    m_tabs.append(QVariantMap{{QStringLiteral("name"), QString::fromStdString(name)},
                              {QStringLiteral("text"), TitleOf(tournament) + finished}});
    if (m_heard.insert(name).second) OnSelect(name, [this](int index) { ShowTournamentInfo(index); });
  }
  const auto same = std::ranges::find(m_tournaments, shown, &TournamentsModel::TitleKey);
  ShowTournamentInfo(same == m_tournaments.end() ? 0 : int(same - m_tournaments.begin()));
}

void TournamentsController::ShowTournamentInfo(int index) {
  m_countdown.Stop();
  if (m_tournaments.empty()) {
    m_title.clear();
    return Q_EMIT changed();
  }
  const auto& tournament = m_tournaments[size_t(index)];
  m_current = index;
  m_title = TitleOf(tournament);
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
  m_countdown = RemainTimeLoop(tournament.EndDate);
  Q_EMIT changed();
}

engine::Routine TournamentsController::RemainTimeLoop(std::chrono::sys_seconds endDate) {
  for (;;) {
    const auto left = (endDate - std::chrono::floor<std::chrono::seconds>(engine::Loop::Current().Utc())).count();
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
