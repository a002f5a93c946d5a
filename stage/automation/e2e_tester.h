#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "stage/automation/e2e.h"

namespace stage {

// A step of a test file. Any of it may be missing.
struct E2ETest {
  std::string comment;  // for the reader
  std::string id;       // to which others go
  std::string action;   // what is checked first: "exists", "wait", "sleep", "children", "not_children"
  std::string subject;  // the control, or the element whose children are looked at
  std::string verb;     // what is done with it if that holds: "press", "longpress", "hold", "fill"
  std::string sleep;    // seconds to wait afterwards, either way
  std::string value;    // for the check or the verb
  std::string go_to;    // the step that follows if the check holds; without such a step it is the last
  FIELDS(comment, id, action, subject, verb, sleep, value, go_to)
};
struct E2ETests {
  std::vector<E2ETest> tests;
  FIELDS(tests)
};

// Plays a test file. It fails if what it waits for never shows, and if a check doesn't hold on which nothing depends:
// no verb and no other step.
class E2ETester {
 public:
  static constexpr double LongestWait = 60;  // seconds
  static constexpr int MostSteps = 10'000;   // a step can lead back

  explicit E2ETester(E2E& app) : m_app(app) {}
  testing::AssertionResult Play(const std::string& file);

 private:
  bool Check(const E2ETest& step);
  void Sleep(const std::string& seconds);

  E2E& m_app;
};

}  // namespace stage
