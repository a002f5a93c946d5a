#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace core {

// The files that the app keeps a copy of. The names are part of the copies' names.
enum class CacheFileType { None, ForceUpdate, RemoteConfig, ABTestConfig, TournamentsConfig };

// Fetches small files from the web and keeps the last good copy of each, so that the app also starts without a
// network. A file that has not changed there is not fetched again.
class CacheFileService : public engine::Service {
 public:
  static constexpr double TIMEOUT = 5;  // seconds, for each request
  static constexpr const char* CACHE_FILES_FOLDER = "Cache_Files";

  // Answers with the file's text, which is never empty.
  void GetFile(const std::string& url, CacheFileType type, engine::Reply<std::string> reply);
  // Fetches it now for the next one who asks for this address.
  void FetchAhead(const std::string& url, CacheFileType type);
  // For whoever could make nothing of the text: it is not kept, so that the next call fetches it anew.
  void Forget(CacheFileType type) const;

 private:
  struct Ahead {
    std::optional<engine::Result<std::string>> Answer;
    engine::Reply<std::string> Waiting;
  };
  engine::Routine Fetch(std::string url, CacheFileType type, engine::Reply<std::string> reply);

  std::map<std::string, std::shared_ptr<Ahead>> m_ahead;
};

}  // namespace core
