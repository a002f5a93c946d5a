#include "diagnostics/reports/manual_user_report.h"

#include <QtCore/QUuid>
#include <nlohmann/json.hpp>

#include "content/end_points_configuration.h"
#include "diagnostics/logging/log_capturer.h"
#include "engine/web.h"
#include "tables/lobby/shared_data.h"

namespace diagnostics {
namespace {

using engine::WebAnswer;

struct FormPart {
  std::string Name, Content;
  std::string FileName = {}, Type = {};  // of a file
};

void PostForm(const std::string& address, const std::vector<FormPart>& parts, const engine::Reply<WebAnswer>& reply) {
  const std::string boundary = QUuid::createUuid().toString(QUuid::Id128).toStdString();
  std::string body;
  for (const auto& part : parts) {
    body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + part.Name + "\"";
    if (!part.FileName.empty()) body += "; filename=\"" + part.FileName + "\"\r\nContent-Type: " + part.Type;
    body += "\r\n\r\n" + part.Content + "\r\n";
  }
  body += "--" + boundary + "--\r\n";
  engine::App::Current().Get<engine::Web>().Post(
      address, std::move(body), reply, {.Headers = {{"Content-Type", "multipart/form-data; boundary=" + boundary}}});
}

// The last one in the text is that of the thread.
void FindThread(const nlohmann::ordered_json& json, std::string& thread) {
  for (const auto& [key, value] : json.items()) {
    if (value.is_structured()) FindThread(value, thread);
    if (json.is_object() && key == "ts" && value.is_string()) thread = value.get<std::string>();
  }
}

}  // namespace

std::string ManualUserReport::Channel() {
  const auto game = QString::fromStdString(engine::App::Current().Get<tables::SharedData>().GameID()).toLower();
  return (game.isEmpty() ? "lobby" : game.toStdString()) + "_reports";
}

std::string ManualUserReport::ThreadIn(const std::string& answer) {
  std::string thread;
  FindThread(nlohmann::ordered_json::parse(answer, nullptr, false), thread);
  return thread;
}

engine::Routine ManualUserReport::Post(std::string picture, std::string text, engine::Reply<engine::Nothing> reply) {
  const auto& addresses = Get<content::EndPointsConfiguration>();
  const FormPart token{"token", engine::App::Current().Setting("report-token")}, channel{"channels", Channel()};
  const std::vector<FormPart> first = {token,
                                       {"file", std::move(picture), "screenshot.png", "image/png"},
                                       {"initial_comment", std::move(text)},
                                       {"reply_broadcast", "true"},
                                       channel};
  const auto postPicture = [&](const engine::Reply<WebAnswer>& answer) {
    PostForm(addresses.userScreenShot, first, answer);
  };
  auto answer = co_await engine::Answer<WebAnswer>(postPicture);
  if (const std::string thread = answer ? ThreadIn(answer.Data.Body) : std::string(); !thread.empty()) {
    const std::vector<FormPart> second = {
        token, {"thread_ts", thread}, channel, {"file", Get<LogCapturer>().GetLog(), "log.txt", "text/plain"}};
    const auto postLog = [&](const engine::Reply<WebAnswer>& sent) { PostForm(addresses.userLog, second, sent); };
    answer = co_await engine::Answer<WebAnswer>(postLog);
  }
  if (!answer) qWarning("Posting error: %s", answer.Error.c_str());
  answer ? reply.Succeed({}) : reply.Fail(answer.Code, answer.Error);
}

}  // namespace diagnostics
