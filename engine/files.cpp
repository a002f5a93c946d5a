#include "engine/files.h"

#include <fstream>
#include <limits>

#include "engine/safe_write.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

Result<Nothing> Done() { return Result<Nothing>::Success({}); }
Result<Nothing> Refused(const std::string& path) {
  return Result<Nothing>::Failure(Status::PermissionDenied, "PermissionDenied: no path in the data folder: " + path);
}
Result<Nothing> Outcome(const std::error_code& error, const std::string& path) {
  if (!error) return Done();
  const auto code = error == std::errc::no_such_file_or_directory ? Status::NotFound : Status::ResourceExhausted;
  return Result<Nothing>::Failure(code, std::string(NameOf(code)) + ": " + path + ": " + error.message());
}

bool IsAllowed(const std::string& part) {
  if (part.empty() || part == "." || part == "..") return false;
  // A backslash or colon leads elsewhere on some systems.
  return std::none_of(part.begin(), part.end(),
                      [](unsigned char letter) { return letter < 32 || letter == '\\' || letter == ':'; });
}

}  // namespace

std::optional<fs::path> Files::Locate(const std::string& path) const {
  const fs::path& root = App::Current().Options().DataFolder;
  fs::path place = root;
  size_t start = 0;
  while (start < path.size()) {
    const size_t end = std::min(path.find('/', start), path.size());
    const std::string part = path.substr(start, end - start);
    if (!IsAllowed(part)) return std::nullopt;
    place /= part;
    start = end + 1;
  }
  // A link in the folder could still lead out of it.
  std::error_code error;
  const auto real = fs::weakly_canonical(place, error), realRoot = fs::weakly_canonical(root, error);
  if (error || std::mismatch(realRoot.begin(), realRoot.end(), real.begin(), real.end()).first != realRoot.end())
    return std::nullopt;
  return place;
}

bool Files::Exists(const std::string& path) const {
  const auto place = Locate(path);
  std::error_code ignored;
  return place && fs::exists(*place, ignored);
}

int64_t Files::SizeOf(const std::string& path) const {
  const auto place = Locate(path);
  std::error_code error;
  if (!place || !fs::is_regular_file(*place, error)) return -1;
  const auto size = fs::file_size(*place, error);
  return error ? -1 : int64_t(size);
}

Result<std::string> Files::Read(const std::string& path) const {
  using Read = Result<std::string>;
  const auto place = Locate(path);
  if (!place) return Read::Failure(Status::PermissionDenied, Refused(path).Error);
  std::error_code error;
  if (!fs::is_regular_file(*place, error)) return Read::Failure(Status::NotFound, "NotFound: " + path);
  std::ifstream file(*place, std::ios::binary);
  std::string bytes{std::istreambuf_iterator<char>(file), {}};
  if (!file.is_open() || file.bad()) return Read::Failure(Status::DataLoss, "DataLoss: cannot read " + path);
  return Read::Success(std::move(bytes));
}

Result<Nothing> Files::Write(const std::string& path, std::string_view bytes) {
  const auto place = Locate(path);
  return place ? WriteSafely(*place, bytes) : Refused(path);
}

Result<Nothing> Files::Append(const std::string& path, std::string_view bytes) {
  const auto place = Locate(path);
  if (!place) return Refused(path);
  std::error_code error;
  fs::create_directories(place->parent_path(), error);
  std::ofstream file(*place, std::ios::binary | std::ios::app);
  file.write(bytes.data(), std::streamsize(bytes.size())).flush();
  return file ? Done() : Outcome(std::make_error_code(std::errc::io_error), path);
}

Result<Nothing> Files::Copy(const std::string& from, const std::string& to) {
  const auto read = Read(from);
  return read ? Write(to, read.Data) : Result<Nothing>::Failure(read.Code, read.Error);
}

Result<Nothing> Files::Move(const std::string& from, const std::string& to) {
  const auto source = Locate(from), target = Locate(to);
  if (!source || !target) return Refused(source ? to : from);
  std::error_code error;
  fs::create_directories(target->parent_path(), error);
  fs::rename(*source, *target, error);
  return Outcome(error, from);
}

Result<Nothing> Files::Delete(const std::string& path) {
  const auto place = Locate(path);
  if (!place || *place == App::Current().Options().DataFolder) return Refused(path);
  std::error_code error;
  fs::remove_all(*place, error);
  return Outcome(error, path);
}

Result<Nothing> Files::MakeFolder(const std::string& path) {
  const auto place = Locate(path);
  if (!place) return Refused(path);
  std::error_code error;
  fs::create_directories(*place, error);
  return Outcome(error, path);
}

std::vector<std::string> Files::List(const std::string& folder) const {
  std::vector<std::string> names;
  const auto place = Locate(folder);
  if (!place) return names;
  std::error_code error;
  for (fs::directory_iterator entry(*place, error), end; !error && entry != end; entry.increment(error)) {
    std::error_code ignored;
    names.push_back(entry->path().filename().string() + (entry->is_directory(ignored) ? "/" : ""));
  }
  std::sort(names.begin(), names.end());
  return names;
}

int64_t Files::FreeSpace() const {
  if (m_pretended) return *m_pretended;
  std::error_code error;
  const auto space = fs::space(App::Current().Options().DataFolder, error);
  // What can't be known stops nobody: a write that fails says so itself.
  return error ? std::numeric_limits<int64_t>::max() : int64_t(space.available);
}

}  // namespace engine
