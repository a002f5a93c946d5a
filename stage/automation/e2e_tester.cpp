#include "stage/automation/e2e_tester.h"

namespace stage {

testing::AssertionResult E2ETester::Play(const std::string& file) {
  E2ETests all;
  if (!core::FromJson(file, all) || all.tests.empty()) return testing::AssertionFailure() << "There are no tests in it";
  const auto& tests = all.tests;
  const auto failure = [](size_t step, E2ETest test) {
    if (test.subject.find("Password") != std::string::npos) test.value = "…";
    return testing::AssertionFailure() << "Step " << step + 1 << ", " << core::ToJson(test) << ": ";
  };
  size_t step = 0;
  for (int played = 0; step < tests.size(); ++played) {
    const auto& test = tests[step];
    if (played == MostSteps) return failure(step, test) << "it goes round for ever";
    size_t next = step + 1;
    if (Check(test)) {
      if (!test.go_to.empty()) next = size_t(std::ranges::find(tests, test.go_to, &E2ETest::id) - tests.begin());
      if (!test.verb.empty() && m_app.Run(test.verb, test.subject, test.value) == 0)
        return failure(step, test) << "no finger reaches it; there are "
                                   << testing::PrintToString(m_app.On().Touchable());
    } else if (test.action == "wait" || (test.verb.empty() && test.go_to.empty())) {
      return failure(step, test) << "that is not so; there are " << testing::PrintToString(m_app.On().Touchable());
    }
    Sleep(test.sleep);
    step = next;
  }
  return testing::AssertionSuccess();
}

bool E2ETester::Check(const E2ETest& step) {
  if (step.action == "exists") return m_app.Look().Exists(step.subject);
  if (step.action == "children") return m_app.Look().CheckAttr(step.subject, step.value);
  if (step.action == "not_children") return !m_app.Look().CheckAttr(step.subject, step.value);
  if (step.action == "sleep") Sleep(step.value);
  if (step.action != "wait") return true;
  const auto& loop = m_app.On().Loop();
  const double latest = loop.RealTime() + LongestWait;
  while (!m_app.Look().Exists(step.subject)) {
    if (loop.RealTime() >= latest) return false;
    m_app.On().Run({0.25});
  }
  return true;
}

void E2ETester::Sleep(const std::string& seconds) {
  bool isNumber = false;
  const int time = QString::fromStdString(seconds).trimmed().toInt(&isNumber);
  if (isNumber && time > 0) m_app.On().Run({double(time)});
}

}  // namespace stage
