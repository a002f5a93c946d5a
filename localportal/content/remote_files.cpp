// Files for the app's start, as they lie in packed/web, and the tournaments of the week.
#include <QtCore/QDateTime>
#include <QtCore/QDirIterator>
#include <QtCore/QFile>
#include <QtCore/QLocale>
#include <nlohmann/json.hpp>

#include "engine/loop.h"
#include "localportal/accounts/accounts.h"
#include "localportal/http.h"
#include "localportal/tables/hosts.h"

namespace localportal {
namespace {

struct Tournament {
  const char *Id, *GameType, *TitleKey;
};
constexpr Tournament Tournaments[] = {
    {"rummy", "rummy", "TOURNAMENT_TITLE_RUMMY"},
    {"casino", "roulette,blackjack,slots", "TOURNAMENT_TITLE_CASINO"},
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

// The players of this portal, among others who never sign in.
std::string Ranking(Portal& portal) {
  struct Player {
    std::string Id, Name;
    int64_t Chips;
  };
  std::vector<Player> players = {{"r1", "Lucía M.", 2'480'000}, {"r2", "Marco", 1'950'500}, {"r3", "Inês", 1'720'000},
                                 {"r4", "Jonas", 1'204'300},    {"r5", "Chloé", 980'000},   {"r6", "Pablo", 745'250},
                                 {"r7", "Giulia", 610'000},     {"r8", "Hannah", 402'900},  {"r9", "Hugo", 255'000},
                                 {"r10", "Rosa", 120'750},      {"r11", "Emma", 64'000},    {"r12", "Tiago", 18'500}};
  for (const auto& row : portal.Get<Database>().Ask("SELECT id, username, chips FROM accounts"))
    players.push_back({std::to_string(row.Int(0)), row.Text(1), row.Int(2)});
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
  http.On("/tournaments.csv", [](const HttpRequest&) { return HttpAnswer{.Body = Index(), .Type = "text/csv"}; });
  for (const auto& one : Tournaments)
    http.On(std::string("/tournaments/") + one.Id + ".csv",
            [&portal](const HttpRequest&) { return HttpAnswer{.Body = Ranking(portal), .Type = "text/csv"}; });
});

}  // namespace
}  // namespace localportal
