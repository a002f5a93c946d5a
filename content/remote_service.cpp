#include "content/remote_service.h"

#include <QtCore/QDateTime>
#include <QtCore/QDebug>
#include <QtCore/QLocale>
#include <nlohmann/json.hpp>

#include "content/csv_reader.h"
#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "engine/device.h"
#include "engine/loop.h"
#include "engine/web.h"

namespace content {
namespace {

using std::chrono::sys_seconds;

constexpr double FirstPause = 2, LongestPause = 60;  // seconds between two tries
constexpr double SecondsToChange = 60;               // until the portal has new tournaments, whose clock may be slow

enum IndexColumn {
  INDEX_ACTIVE_ON_MOBILE = 3,
  INDEX_START_DATE = 4,
  INDEX_END_DATE = 5,
  INDEX_GAME_TYPE = 6,
  INDEX_TOURNAMENT_URL = 14,
  INDEX_TITLE_KEY = 15,
};

// A file of JSON whose text may say anything.
bool Accept(const std::string& data, std::string& kept) {
  if (!core::ReadJson(data).is_object()) return false;
  kept = data;
  qInfo("[RemoteService] Received data: %s", data.c_str());
  return true;
}

// With a zone, or in UTC without one. Dates like 1/2/2030 are read as the device's region writes them. Long ago
// if it is no date.
sys_seconds ReadDate(const std::string& cell) {
  const QString text = QString::fromStdString(cell).trimmed();
  auto date = QDateTime::fromString(text, Qt::ISODate);
  const auto& facts = engine::App::Current().Get<engine::Device>().Facts();
  const QLocale region(QString::fromStdString(facts.Language + "_" + facts.Region));
  const bool isMonthFirst = region.dateFormat(QLocale::ShortFormat).startsWith(u'M');
  for (const char* time : {" H:mm:ss", " H:mm"})
    if (!date.isValid())
      date = QDateTime::fromString(
          text, QString::fromLatin1(isMonthFirst ? "M/d/yyyy" : "d/M/yyyy") + QString::fromLatin1(time));
  if (!date.isValid()) return {};
  if (date.timeSpec() == Qt::LocalTime) date.setTimeSpec(Qt::UTC);
  return sys_seconds(std::chrono::seconds(date.toSecsSinceEpoch()));
}

// No server was reached, or none that answers now.
bool IsLost(const engine::Result<engine::WebAnswer>& answer) {
  return answer.Code == engine::Status::Unavailable || answer.Code == engine::Status::DeadlineExceeded;
}

}  // namespace

bool RemoteService::SaveConfig(const std::string& data, RemoteConfigType type) {
  if (type == RemoteConfigType::General) return SaveConfig(data);
  if (type == RemoteConfigType::ABTest) return SaveABTestData(data);
  return SaveActiveTournament(data);
}

bool RemoteService::SaveConfig(const std::string& data) { return Accept(data, m_remoteConfigData); }
bool RemoteService::SaveABTestData(const std::string& data) { return Accept(data, m_ABTestsData); }

bool RemoteService::SaveActiveTournament(const std::string& data) {
  const auto grid = CSVReader::SplitCsvGrid(data);
  if (!grid.At(INDEX_TITLE_KEY, 0)) return false;
  const auto now = std::chrono::floor<std::chrono::seconds>(engine::Loop::Current().Utc());
  constexpr auto Shown = std::chrono::hours(HOURS_SHOWING_FINISHED_TORUNAMENT);
  std::vector<std::pair<std::string, TournamentsModel>> active;
  auto next = sys_seconds::max();
  for (size_t row = 1; row + 2 < grid.Rows(); ++row) {
    if (!QString::fromStdString(grid.Text(INDEX_ACTIVE_ON_MOBILE, row)).toInt()) continue;
    const auto start = ReadDate(grid.Text(INDEX_START_DATE, row)), end = ReadDate(grid.Text(INDEX_END_DATE, row));
    for (const auto date : {start, end})
      if (date > now) next = std::min(next, date);
    if (start >= now || now >= end + Shown) continue;
    std::string address = Get<EndPointsConfiguration>().tournaments;
    if (const size_t place = address.find("{0}"); place != address.npos)
      address.replace(place, 3, grid.Text(INDEX_TOURNAMENT_URL, row));
    active.push_back({address, {{}, grid.Text(INDEX_TITLE_KEY, row), grid.Text(INDEX_GAME_TYPE, row), end, {}}});
  }
  m_rankings = ReadRankings(std::move(active));
  m_reading.Stop();
  if (next != sys_seconds::max()) m_reading = ReadTournaments(double((next - now).count()) + SecondsToChange);
  return true;
}

engine::Routine RemoteService::ReadTournaments(double later) {
  engine::Result<engine::WebAnswer> list;
  do {
    co_await engine::RealSeconds(later);
    list = co_await engine::Answer<engine::WebAnswer>(
        [this](const auto& reply) { Get<engine::Web>().Get(Get<EndPointsConfiguration>().activeTournament, reply); });
    later = LongestPause;
  } while (IsLost(list));
  if (list) SaveActiveTournament(list.Data.Body);
}

engine::Routine RemoteService::ReadRankings(std::vector<std::pair<std::string, TournamentsModel>> tournaments) {
  std::vector<TournamentsModel> arrived;
  for (auto& [address, tournament] : tournaments) {
    engine::Result<engine::WebAnswer> answer;
    for (double pause = FirstPause;; pause = std::min(2 * pause, LongestPause)) {
      answer = co_await engine::Answer<engine::WebAnswer>(
          [&](const auto& reply) { Get<engine::Web>().Get(address, reply); });
      if (!IsLost(answer)) break;
      co_await engine::RealSeconds(pause);
    }
    auto ranking = TournamentsModel::ReadRanking(answer.Data.Body);
    if (!answer || !ranking) continue;
    tournament.CSVData = answer.Data.Body;
    tournament.Ranking = std::move(*ranking);
    qInfo("[RemoteService]: Active Tournament: %s, %d players", tournament.TitleKey.c_str(), tournament.TotalPlayers());
    arrived.push_back(std::move(tournament));
  }
  if (arrived.empty() && !tournaments.empty()) co_return;  // what is known is better
  m_activeTournament = std::move(arrived);
  Get<core::UiBus>().Send(OnTournamentArrived{});
}

}  // namespace content
