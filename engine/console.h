#pragma once
#include <functional>
#include <string>

#include "engine/owner.h"

namespace engine {

// What the app and its libraries write to the log with qInfo, qWarning and qCritical. For those who keep or show it.
class Console {
 public:
  enum class Level { Debug, Information, Warning, Error, Exception };
  static constexpr const char* Exceptions = "exception";  // the category of what a guard has caught
  struct Line {
    Level How = Level::Information;
    std::string Text;
  };

  // Comes on the main thread, soon after the line was written. What a listener writes itself is heard too: write
  // nothing there.
  static void Listen(Owner* owner, std::function<void(const Line&)> action);
};

}  // namespace engine
