#pragma once
#include <memory>
#include <string>

#include "engine/app.h"
#include "engine/routine.h"

namespace diagnostics {

// Posts what a tester reports where the team talks: the picture with the words and the facts, then the log as a reply
// to it. The team's bot needs the token of the setting "report-token".
class ManualUserReport : public engine::Service {
 public:
  struct Report {
    std::string Picture, Text;
    std::string Thread = {};  // that the picture has opened; sent again, only the log goes there
  };

  static bool IsThere() { return !engine::App::Current().Setting("report-token").empty(); }

  // Answers when both have arrived.
  void Send(std::shared_ptr<Report> report, engine::Reply<engine::Nothing> reply) {
    Post(std::move(report), std::move(reply));
  }
  // The channel of the game that was opened last.
  static std::string Channel();
  // The stamp of the thread that an answer has opened; empty if it names none.
  static std::string ThreadIn(const std::string& answer);

 private:
  engine::Routine Post(std::shared_ptr<Report> report, engine::Reply<engine::Nothing> reply);
};

}  // namespace diagnostics
