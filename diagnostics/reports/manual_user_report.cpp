/*
 * Posts a report in two steps: the picture and the text open a thread in the game's channel, then
 * the log goes into that thread. The thread's stamp is read from the first answer and kept in the
 * shared Report, so sending the same Report again skips the first step. The reply gets the outcome
 * of the last post that was made.
 */
#include "diagnostics/reports/manual_user_report.h"

#include <nlohmann/json.hpp>

#include "content/end_points_configuration.h"
#include "diagnostics/logging/log_capturer.h"
#include "engine/web.h"
#include "tables/lobby/shared_data.h"

namespace diagnostics {
namespace {

using engine::WebAnswer, engine::WebPart;

// The last one in the text is that of the thread.
void FindThread(const nlohmann::ordered_json& json, std::string& thread) {
  for (const auto& [key, value] : json.items()) {
    // Goes depth first in the order of the text, which ordered_json keeps, and each find
    // overwrites the one before: {"ts":"1","message":{"ts":"2"}} gives 2.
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
  // With false for exceptions, text that isn't JSON gives a discarded value, in which FindThread
  // finds nothing, so the thread stays empty.
  FindThread(nlohmann::ordered_json::parse(answer, nullptr, false), thread);
  return thread;
}

engine::Routine ManualUserReport::Post(std::shared_ptr<Report> report, engine::Reply<engine::Nothing> reply) {
  const auto& addresses = Get<content::EndPointsConfiguration>();
  const WebPart token{"token", engine::App::Current().Setting("report-token")}, channel{"channels", Channel()};
  engine::Result<WebAnswer> answer = engine::Result<WebAnswer>::Success({});
  if (report->Thread.empty()) {
    const std::vector<WebPart> parts = {token,
                                        {"file", report->Picture, "screenshot.png", "image/png"},
                                        {"initial_comment", report->Text},
                                        {"reply_broadcast", "true"},
                                        channel};
    // The lambda takes parts by reference; both live in the routine's frame until the answer has
    // come.
    const auto post = [&](const engine::Reply<WebAnswer>& sent) {
      Get<engine::Web>().PostParts(addresses.userScreenShot, parts, sent);
    };
    answer = co_await engine::Answer<WebAnswer>(post);
    if (answer) report->Thread = ThreadIn(answer.Data.Body);
  }
  // Empty here if the picture failed or its answer named no thread; the log then has no place to
  // go.
  if (!report->Thread.empty()) {
    const std::vector<WebPart> parts = {
        token, {"thread_ts", report->Thread}, channel, {"file", Get<LogCapturer>().GetLog(), "log.txt", "text/plain"}};
    const auto post = [&](const engine::Reply<WebAnswer>& sent) {
      Get<engine::Web>().PostParts(addresses.userLog, parts, sent);
    };
    answer = co_await engine::Answer<WebAnswer>(post);
  }
  if (!answer) qWarning("Posting error: %s", answer.Error.c_str());
  answer ? reply.Succeed({}) : reply.Fail(answer.Code, answer.Error);
}

}  // namespace diagnostics
