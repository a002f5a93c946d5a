#include "engine/safe_write.h"

#include <QtCore/QSaveFile>

namespace engine {

Result<Nothing> WriteSafely(const std::filesystem::path& file, std::string_view bytes) {
  const auto failed = [&file](const std::string& why) {
    return Result<Nothing>::Failure(Status::ResourceExhausted, file.filename().string() + " cannot be written: " + why);
  };
  std::error_code error;
  std::filesystem::create_directories(file.parent_path(), error);
  if (error) return failed(error.message());
  QSaveFile target(QString::fromStdString(file.string()));
  if (!target.open(QIODevice::WriteOnly) || target.write(bytes.data(), qint64(bytes.size())) != qint64(bytes.size()) ||
      !CommitWhole(target))
    return failed(target.errorString().toStdString());
  return Result<Nothing>::Success({});
}

bool CommitWhole(QSaveFile& file) {
  if (file.flush()) return file.commit();
  file.cancelWriting();
  return false;
}

}  // namespace engine
