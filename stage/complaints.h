#pragma once
#include <string>
#include <vector>

namespace stage {

// What the app complained about since it was last asked: exceptions in a piece, QML warnings, critical
// log lines. Other log lines go to the console when VELTRA_LOG is set.
class Complaints {
 public:
  static void Listen();
  static std::vector<std::string> Take();
  static void Expect(const std::string& part);
  // The log's last lines, for a story that failed; none if the log was shown anyway.
  static std::vector<std::string> LastWords();
};

}  // namespace stage
