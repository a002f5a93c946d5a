#include "diagnostics/log_upload/log_uploader.h"

#include <QtCore/QDateTime>
#include <QtCore/QUrl>

#include "engine/device.h"
#include "engine/loop.h"
#include "engine/web.h"
#include "shell/toolkit/web/contact_cs.h"

namespace diagnostics {
namespace {

const engine::Provides<core::ILogUploader, LogUploader> provides;

std::string LocalStamp() {
  using namespace std::chrono;
  const auto now = duration_cast<milliseconds>(engine::Loop::Current().Utc().time_since_epoch());
  return QDateTime::fromMSecsSinceEpoch(now.count()).toString(QStringLiteral("yyyyMMddHHmmss")).toStdString();
}

}  // namespace

void LogUploader::SendLog(const std::string& userReport, engine::Reply<engine::Nothing> onComplete) {
  const auto& app = engine::App::Current();
  const auto& facts = Get<engine::Device>().Facts();
  const std::string name = QUrl::toPercentEncoding(QString::fromStdString(shell::ContactCS::Username())).toStdString();
  const std::string address =
      app.Setting("log-gateway", app.Setting("web") + "/logs/") + name + "/logs_" + LocalStamp() + ".txt";
  qInfo("[LogUploader] PUT Request: %s", address.c_str());
  Get<engine::Web>().Put(
      address, userReport + "\n\n" + facts.AppVersion + ", " + facts.Platform + ", " + facts.System + "\n",
      {this,
       [onComplete](const engine::Result<engine::WebAnswer>& answer) {
         if (answer) return onComplete.Succeed({});
         qWarning("[LogUploader] Error uploading log: %s", answer.Error.c_str());
         onComplete.Fail(answer.Code, answer.Error);
       }},
      {.Headers = {{"apikey", app.Setting("log-gateway-key")}, {"Content-Type", "text/plain; charset=utf-8"}}});
}

}  // namespace diagnostics
