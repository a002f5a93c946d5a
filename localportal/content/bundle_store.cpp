#include "localportal/content/bundle_store.h"

#include <QtCore/QCryptographicHash>
#include <QtCore/QDirIterator>
#include <QtCore/QFile>
#include <QtCore/QLibraryInfo>
#include <QtCore/QProcess>
#include <QtCore/QTemporaryDir>

#include "localportal/accounts/database.h"
#include "localportal/http.h"

namespace localportal {
namespace {

QByteArray Read(const QString& path) {
  QFile file(path);
  if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error("There is no " + path.toStdString());
  return file.readAll();
}

BundleStore::Files Gather(const QString& folder) {
  BundleStore::Files files;
  for (QDirIterator all(folder, QDir::Files, QDirIterator::Subdirectories); all.hasNext();) {
    const QString file = all.next(), path = file.mid(folder.size() + 1);
    if (path != QStringLiteral("art.txt")) {
      files[path.toStdString()] = Read(file).toStdString();
      continue;
    }
    for (const QByteArray& line : Read(file).split('\n'))
      if (const QStringList art = QString::fromUtf8(line.trimmed()).split(' '); !art.front().isEmpty())
        files[QFileInfo(art.back()).fileName().toStdString()] = Read(QStringLiteral(":/") + art.front()).toStdString();
  }
  return files;
}

}  // namespace

// Read once in a process: each test has a portal of its own.
const std::map<std::string, std::shared_ptr<BundleStore::Content>>& BundleStore::Sources() {
  static const auto sources = [] {
    std::map<std::string, std::shared_ptr<Content>> all;
    const QDir folder(QStringLiteral(":/packed/bundles"));
    for (const QString& name : folder.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
      const auto content = std::make_shared<Content>(Content{Gather(folder.filePath(name)), {}, {}});
      QCryptographicHash hash(QCryptographicHash::Md5);
      for (const auto& [path, bytes] : content->Files) hash.addData(QByteArray::fromStdString(path + '\n' + bytes));
      content->Digest = hash.result().toHex().toStdString();
      all[name.toStdString()] = content;
    }
    return all;
  }();
  return sources;
}

BundleStore::BundleStore(Portal& portal) : m_portal(portal) {
  portal.Get<Database>().Run(
      "CREATE TABLE IF NOT EXISTS bundles (name TEXT PRIMARY KEY, digest TEXT, revision INTEGER)");
  for (const auto& [name, source] : Sources()) Offer(name, source, RevisionOf(name, source->Digest));
}

const BundleStore::Files& BundleStore::FilesOf(const std::string& name) { return Sources().at(name)->Files; }

// As the build packs the app's own files.
std::string BundleStore::Pack(const Files& files) {
  const QTemporaryDir folder;
  QByteArray list = "<RCC><qresource>";
  const auto write = [&folder](const QString& path, const QByteArray& bytes) {
    QDir().mkpath(QFileInfo(folder.filePath(path)).path());
    QFile file(folder.filePath(path));
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size())
      throw std::runtime_error("No room to pack a bundle");
  };
  for (const auto& [path, bytes] : files) {
    write(QString::fromStdString(path), QByteArray::fromStdString(bytes));
    list += "<file>" + QByteArray::fromStdString(path).replace('&', "&amp;") + "</file>";
  }
  write(QStringLiteral("it.qrc"), list + "</qresource></RCC>");
  const QString rcc = QLibraryInfo::path(QLibraryInfo::LibraryExecutablesPath) + QStringLiteral("/rcc");
  const QString packed = folder.filePath(QStringLiteral("it.rcc"));
  if (QProcess::execute(rcc, {QStringLiteral("--binary"), QStringLiteral("--no-compress"),
                              folder.filePath(QStringLiteral("it.qrc")), QStringLiteral("-o"), packed}) != 0)
    throw std::runtime_error("rcc cannot pack the bundle");
  return Read(packed).toStdString();
}

// What has changed since the portal last ran is a new revision. Apps keep the highest that they have ever seen,
// whichever portal gave it: all number by time, in minutes.
int BundleStore::RevisionOf(const std::string& name, const std::string& digest) {
  auto& database = m_portal.Get<Database>();
  const auto known = database.Ask("SELECT digest, revision FROM bundles WHERE name = ?", {name});
  if (!known.empty() && known[0].Text(0) == digest) return int(known[0].Int(1));
  const int64_t revision = std::max(Database::Now() / 60, known.empty() ? 0 : known[0].Int(1) + 1);
  database.Run("REPLACE INTO bundles VALUES (?, ?, ?)", {name, digest, revision});
  return int(revision);
}

std::string BundleStore::AddressOf(const std::string& name) const {
  return "/bundles/" + name + "/" + std::to_string(m_revisions.at(name));
}

void BundleStore::Put(const std::string& name, Files files) {
  Offer(name, std::make_shared<Content>(Content{std::move(files), {}, {}}), m_revisions[name] + 1);
}

void BundleStore::Offer(const std::string& name, const std::shared_ptr<Content>& content, int revision) {
  m_revisions[name] = revision;
  // Whatever number an app asks for, which may come from another portal.
  m_portal.Get<Http>().On("/bundles/" + name + "/", [content](const HttpRequest&) {
    if (content->Packed.empty()) content->Packed = Pack(content->Files);
    return HttpAnswer{.Body = content->Packed};
  });

  std::erase_if(Listed, [&name](const auto& listed) { return listed.resource_id() == name; });
  auto& listed = Listed.emplace_back();
  listed.set_application_id("Ballomar");
  listed.set_platform(quillongames::api::assets::PLATFORM_ANDROID);
  listed.set_resource_id(name);
  listed.set_url("${CDN_BASE_PATH}" + AddressOf(name).substr(std::string("/bundles").size()));
  listed.set_revision(uint32_t(revision));
}

}  // namespace localportal
