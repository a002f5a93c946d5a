#pragma once
#include <deque>
#include <string>

#include "engine/app.h"
#include "engine/console.h"
#include "engine/loop.h"
#include "engine/signal.h"

namespace diagnostics {

// Hears the app's log and keeps its last lines, for reports and for testers.
class LogCapturer : public engine::Service {
 public:
  using Level = engine::Console::Level;
  static constexpr size_t LinesKept = 2000;

  struct Line {
    Level How;
    std::string Text;
    engine::Loop::Wall When;
  };

  LogCapturer();

  const std::deque<Line>& Lines() const { return m_lines; }
  // How many have come in all: the last of them is the last one kept.
  uint64_t Count() const { return m_count; }
  // Whoever listens writes nothing to the log there.
  void OnLine(engine::Owner* owner, std::function<void(const Line&)> action) { m_onLine.Add(owner, std::move(action)); }

  // All of them as a report shows them: level, text and time, without colours.
  std::string GetLog() const;

 private:
  std::deque<Line> m_lines;
  uint64_t m_count = 0;
  engine::Signal<const Line&> m_onLine;
};

}  // namespace diagnostics
