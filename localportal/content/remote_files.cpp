// Files for the app's start, as they lie in packed/web, and the tournaments of the week.
#include <QtCore/QDateTime>
#include <QtCore/QDirIterator>
#include <QtCore/QFile>
#include <QtCore/QLocale>
#include <nlohmann/json.hpp>

#include "engine/loop.h"
#include "localportal/accounts/accounts.h"
#include "localportal/http.h"
#include "localportal/leaderboards/leaderboards.h"
#include "localportal/tables/hosts.h"

namespace localportal {
namespace {

struct Tournament {
  const char *Id, *GameType, *TitleKey;
};
constexpr Tournament Tournaments[] = {
    {"rummy", "rummy", "TOURNAMENT_TITLE_RUMMY"},
    {"casino", "poker,roulette,jogodobicho", "TOURNAMENT_TITLE_CASINO"},
};

// They run from Monday to Sunday.
QDateTime Monday() {
  const auto now = std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch());
  const QDate today = QDateTime::fromSecsSinceEpoch(now.count(), Qt::UTC).date();
  return QDateTime(today.addDays(1 - today.dayOfWeek()), QTime(0, 0), Qt::UTC);
}

std::string Index() {
  std::string csv = "id,name,web,mobile,start,end,game,,,,,,,,key,title\n";
  const auto date = [](const QDateTime& time) {
    return time.toString(QStringLiteral("yyyy-MM-dd HH:mm:ss")).toStdString();
  };
  for (const auto& one : Tournaments)
    csv += std::string(one.Id) + "," + one.Id + ",1,1," + date(Monday()) + "," + date(Monday().addDays(7)) + ",\"" +
           one.GameType + "\",,,,,,,," + one.Id + "," + one.TitleKey + "\n";
  return csv;
}

// All players of this portal, by what they have won this week in the tournament's games.
std::string Ranking(Portal& portal, const Tournament& tournament) {
  struct Player {
    std::string Id, Name;
    int64_t Chips;
  };
  std::map<std::string, int64_t> won;
  for (const auto& game : QString::fromLatin1(tournament.GameType).split(u','))
    for (const auto& score : portal.Get<Leaderboards>().Top(
             game.toStdString(), quillongames::api::leaderboard::TIME_FRAME_WEEKLY, 1'000'000))
      won[score.player_id()] += int64_t(score.value());
  std::vector<Player> players;
  for (const auto& row : portal.Get<Database>().Ask("SELECT id, username FROM accounts"))
    players.push_back({std::to_string(row.Int(0)), row.Text(1), won[std::to_string(row.Int(0))]});
  std::stable_sort(players.begin(), players.end(), [](const auto& a, const auto& b) { return a.Chips > b.Chips; });

  QString csv = QStringLiteral("position,id,name,chips\n");
  const QLocale dots(QLocale::German);
  for (size_t i = 0; i < players.size(); ++i)
    csv += QStringLiteral("%1,%2,\"%3\",%4\n")
               .arg(QString::number(i + 1), QString::fromStdString(players[i].Id),
                    QString::fromStdString(players[i].Name).replace(u'"', QStringLiteral("\"\"")),
                    dots.toString(qlonglong(players[i].Chips)));
  return csv.toStdString();
}

// Whoever likes may watch a match.
std::string WithWatchable(const std::string& values) {
  auto told = nlohmann::ordered_json::parse(values);
  for (const auto& [id, kind] : GameKind::All())
    if (!kind.IsMiniGame) told["spectate_game"][id] = !kind.Make()->IsOpen();
  return told.dump();
}

const Serves remoteFiles([](Portal& portal) {
  auto& http = portal.Get<Http>();
  const QString folder = QStringLiteral(":/packed/web");
  for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
    QFile file(files.next());
    if (!file.open(QIODevice::ReadOnly)) continue;
    const std::string path = file.fileName().mid(folder.size()).toStdString(), text = file.readAll().toStdString();
    http.Serve(path, path == "/remote_values.json" ? WithWatchable(text) : text, "text/plain");
  }
  http.On("/tournaments.csv", [](const HttpRequest&) { return Http::Marked(Index(), "text/csv"); });
  for (const auto& one : Tournaments)
    http.On(std::string("/tournaments/") + one.Id + ".csv", [&portal, &one](const HttpRequest&) {
      return HttpAnswer{.Body = Ranking(portal, one), .Type = "text/csv"};
    });
});

}  // namespace
}  // namespace localportal
