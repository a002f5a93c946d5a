#include "engine/bundles.h"

#include <QtCore/QFile>
#include <QtCore/QResource>
#include <atomic>

#include "engine/background.h"
#include "engine/bundle_index.h"
#include "engine/files.h"

namespace engine {

struct Bundle::Opened {
  std::string Name;
  QString File;
  QString Root;  // another at each opening: pictures are remembered by their address
  std::vector<std::string> Paths;

  ~Opened() {
    if (!Root.isEmpty()) QResource::unregisterResource(File, Root);
  }
  QString PlaceOf(const std::string& path) const {
    return QStringLiteral(":%1/%2").arg(Root, QString::fromStdString(path));
  }
};

namespace {

using Opening = Result<std::shared_ptr<Bundle::Opened>>;

constexpr qint64 LargestFile = 64 << 20;

// Opening a file unpacks it whole, and a few bytes may say that they are gigabytes.
bool IsOfSaneSize(const QString& place) {
  const qint64 size = QResource(place).uncompressedSize();
  return size >= 0 && size <= LargestFile;
}

bool HoldsOnlyContent(const Bundle::Opened& bundle) {
  return std::all_of(bundle.Paths.begin(), bundle.Paths.end(), [&](const std::string& path) {
    const QString place = bundle.PlaceOf(path);
    if (!IsOfSaneSize(place)) return false;
    QFile file(place);
    return file.open(QIODevice::ReadOnly) && IsBundleContent(path, file.read(8));
  });
}

Opening Check(const std::string& name, const std::string& file) {
  static std::atomic<int> openings{0};
  const auto refused = [&name](const char* why) {
    return Opening::Failure(Status::DataLoss, "DataLoss: bundle " + name + " " + why);
  };
  const auto bundle = std::make_shared<Bundle::Opened>();
  bundle->Name = name;
  bundle->File = QString::fromStdString(file);
  QFile container(bundle->File);
  if (!container.open(QIODevice::ReadOnly)) return Opening::Failure(Status::NotFound, "NotFound: bundle " + name);
  const auto* bytes = reinterpret_cast<const char*>(container.map(0, container.size()));
  // What is packed within something else may have to be unpacked first.
  const auto paths = ReadBundleIndex(bytes ? QByteArray::fromRawData(bytes, container.size()) : container.readAll());
  if (!paths) return refused("is damaged");
  bundle->Paths = *paths;
  const QString root = QStringLiteral("/bundles/%1").arg(++openings);
  if (!QResource::registerResource(bundle->File, root)) return refused("cannot be opened");
  bundle->Root = root;
  if (!HoldsOnlyContent(*bundle)) return refused("holds something else than pictures, sounds and tables");
  return Opening::Success(bundle);
}

std::optional<std::string> PlaceOf(const std::string& file) {
  if (file.starts_with("qrc:/packed/")) return file.substr(3);
  const auto place = App::Current().Get<Files>().Locate(file);
  return place ? std::optional(place->string()) : std::nullopt;
}

}  // namespace

const std::string& Bundle::Name() const {
  static const std::string None;
  return m_opened ? m_opened->Name : None;
}

std::vector<std::string> Bundle::List() const { return m_opened ? m_opened->Paths : std::vector<std::string>(); }

bool Bundle::Has(const std::string& path) const {
  return m_opened && std::find(m_opened->Paths.begin(), m_opened->Paths.end(), path) != m_opened->Paths.end();
}

Result<std::string> Bundle::Read(const std::string& path) const {
  QFile file(m_opened ? m_opened->PlaceOf(path) : QString());
  if (!Has(path) || !file.open(QIODevice::ReadOnly))
    return Result<std::string>::Failure(Status::NotFound, "NotFound: " + path + " in bundle " + Name());
  return Result<std::string>::Success(file.readAll().toStdString());
}

std::string Bundle::Url(const std::string& path) const {
  return Has(path) ? "qrc" + m_opened->PlaceOf(path).toStdString() : std::string();
}

Result<Bundle> Bundles::Open(const std::string& name, const std::string& file) {
  if (auto open = Find(name); open.IsOpen()) return Result<Bundle>::Success(std::move(open));
  const auto place = PlaceOf(file);
  if (!place) return Result<Bundle>::Failure(Status::PermissionDenied, "PermissionDenied: " + file);
  return Keep(Check(name, *place));
}

void Bundles::Load(const std::string& name, const std::string& file, Reply<Bundle> reply) {
  if (auto open = Find(name); open.IsOpen()) return reply.Succeed(std::move(open));
  const auto place = PlaceOf(file);
  if (!place) return reply.Fail(Status::PermissionDenied, "PermissionDenied: " + file);
  InBackground<std::shared_ptr<Bundle::Opened>>(
      "bundle " + name, [name, path = *place] { return Check(name, path); },
      {this, [this, reply](const Opening& opening) { reply(Keep(opening)); }});
}

Result<Bundle> Bundles::Keep(const Result<std::shared_ptr<Bundle::Opened>>& opening) {
  if (!opening) return Result<Bundle>::Failure(opening.Code, opening.Error);
  // Two that asked at once share the first.
  if (auto open = Find(opening.Data->Name); open.IsOpen()) return Result<Bundle>::Success(std::move(open));
  m_opened[opening.Data->Name] = opening.Data;
  return Result<Bundle>::Success(Bundle(opening.Data));
}

bool Bundles::IsOpen(const std::string& name) const { return Find(name).IsOpen(); }

Bundle Bundles::Find(const std::string& name) const {
  const auto found = m_opened.find(name);
  return found == m_opened.end() ? Bundle() : Bundle(found->second.lock());
}

}  // namespace engine
