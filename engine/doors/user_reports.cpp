#include "engine/doors/user_reports.h"

#include <QtCore/QByteArray>
#include <nlohmann/json.hpp>

#include "engine/web.h"

namespace engine {
namespace {

const Provides<UserReports, PlayUserReports> userReports;

nlohmann::ordered_json Named(const TextPairs& pairs) {
  auto list = nlohmann::ordered_json::array();
  for (const auto& [name, value] : pairs) list.push_back({{"name", name}, {"value", value}});
  return list;
}

std::string InBase64(const std::string& bytes) { return QByteArray::fromStdString(bytes).toBase64().toStdString(); }

}  // namespace

std::string PlayUserReports::ProjectId() const { return App::Current().Setting("report-project"); }

void PlayUserReports::Send(const UserReport& report, Reply<Nothing> reply) {
  const nlohmann::ordered_json json = {
      {"project", ProjectId()},
      {"summary", report.Summary},
      {"dimensions", Named(report.Dimensions)},
      {"fields", Named(report.Fields)},
      {"screenshot", InBase64(report.Picture)},
      {"attachments",
       {{{"name", "Log.txt"}, {"fileName", "Log.txt"}, {"type", "text/plain"}, {"data", InBase64(report.Log)}}}}};
  const auto sent = [reply](const Result<WebAnswer>& answer) {
    answer ? reply.Succeed({}) : reply.Fail(answer.Code, answer.Error);
  };
  Get<Web>().Post(App::Current().Setting("report-service"),
                  json.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace), {this, sent},
                  {.Headers = {{"Content-Type", "application/json"}}});
}

}  // namespace engine
