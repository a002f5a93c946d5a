#include "diagnostics/tools/facts.h"

#include <QtCore/QCryptographicHash>

#include "core/configuration/build_information.h"
#include "diagnostics/memory/memory_use.h"
#include "engine/device.h"
#include "net/session_service.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/group_service.h"

namespace diagnostics {
namespace {

constexpr size_t LettersOfCommit = 16;

std::string OrNone(const std::string& value) { return value.empty() ? "Not yet set" : value; }
std::string Megabytes(int64_t bytes) { return std::to_string(bytes >> 20) + " Mb"; }

}  // namespace

engine::TextPairs Facts() {
  auto& app = engine::App::Current();
  const auto build = core::GruskSpyModel::Read();
  const auto& device = app.Get<engine::Device>().Facts();
  const auto& session = app.Get<net::SessionService>();
  const std::string number = QString::number(device.Battery, 'g', 2).toStdString();
  return {
      {"UserName", OrNone(session.Username())},
      {"UserID", OrNone(session.UserId())},
      {"IsGuest", session.IsGuest() ? "True" : "False"},
      {"Session", MarkOf(session.SessionID())},
      {"Game", app.Get<tables::SharedData>().GameID()},
      {"Group", app.Get<tables::GroupService>().currentGroupId},
      {"Version", device.AppVersion},
      {"Version Number", build.build_number},
      {"Git Commit", build.git_commit.size() > LettersOfCommit ? build.git_commit.substr(0, LettersOfCommit) : "n/a"},
      {"Git Branch", build.git_branch},
      {"Symbols Applied", build.symbols},
      {"gRPC Version", build.grpc_version},
      {"Protobuf Version", build.protobuf_version},
      {"Qt Version", device.EngineVersion},
      {"Device", MarkOf(app.Get<engine::Device>().Id())},
      {"Device name", device.Name},
      {"Device model", device.Model},
      {"Device type", device.Kind},
      {"Platform", device.Platform},
      {"Operating System", device.System},
      {"System language", device.LanguageName},
      {"Battery Level", number},
      {"System memory", std::to_string(device.MemoryMegabytes) + " Mb"},
      {"Total memory", Megabytes(ResidentMemory())},
  };
}

std::string ToLines(const engine::TextPairs& facts) {
  std::string lines;
  for (const auto& [name, value] : facts) lines += name + ": " + value + "\n";
  return lines;
}

QVariantList ForQml(const engine::TextPairs& facts) {
  QVariantList list;
  for (const auto& [name, value] : facts)
    list.append(QVariantMap{{QStringLiteral("name"), QString::fromStdString(name)},
                            {QStringLiteral("value"), QString::fromStdString(value)}});
  return list;
}

std::string MarkOf(const std::string& secret) {
  if (secret.empty()) return {};
  return QCryptographicHash::hash(QByteArray::fromStdString(secret), QCryptographicHash::Sha256)
      .toHex()
      .left(8)
      .toStdString();
}

}  // namespace diagnostics
