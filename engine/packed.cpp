#include "engine/packed.h"

#include <QtCore/QFile>
#include <nlohmann/json.hpp>

#include "engine/background.h"

namespace engine {
namespace {

using nlohmann::ordered_json;

QString PlaceOf(const std::string& path) { return QStringLiteral(":/packed/") + QString::fromStdString(path); }

Result<ordered_json> Parse(const std::string& path, const Result<std::string>& text) {
  using Json = Result<ordered_json>;
  if (!text) return Json::Failure(text.Code, text.Error);
  auto json = ordered_json::parse(text.Data, nullptr, false);
  if (json.is_discarded()) return Json::Failure(Status::DataLoss, "DataLoss: no JSON in " + path);
  return Json::Success(std::move(json));
}

}  // namespace

bool Packed::Has(const std::string& path) { return QFile::exists(PlaceOf(path)); }

Result<std::string> Packed::Read(const std::string& path) {
  QFile file(PlaceOf(path));
  if (!file.open(QIODevice::ReadOnly))
    return Result<std::string>::Failure(Status::NotFound, "NotFound: packed " + path);
  return Result<std::string>::Success(file.readAll().toStdString());
}

Result<ordered_json> Packed::ReadJson(const std::string& path) { return Parse(path, Read(path)); }

void Packed::Load(const std::string& path, Reply<std::string> reply) {
  InBackground<std::string>(
      "packed " + path, [path] { return Read(path); }, std::move(reply));
}

std::string Packed::Url(const std::string& path) { return "qrc:/packed/" + path; }

}  // namespace engine
