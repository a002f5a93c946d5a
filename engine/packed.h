#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/reply.h"
#include "engine/result.h"

namespace engine {

// Files packed with the app, by their path in a room's `packed` folder, for example "texts/es.json". One that
// is missing is a failure with the code NotFound, not a fault.
class Packed {
 public:
  static bool Has(const std::string& path);
  static Result<std::string> Read(const std::string& path);
  // Needs <nlohmann/json.hpp> where it is called. Malformed text is a failure with the code DataLoss.
  static Result<nlohmann::ordered_json> ReadJson(const std::string& path);

  // The same in a later frame, read beside the main thread.
  static void Load(const std::string& path, Reply<std::string> reply);

  // For QML and pictures: "qrc:/packed/…".
  static std::string Url(const std::string& path);
};

}  // namespace engine
