#include "core/startup/debug_tools.h"

namespace core {

void InAppDebugTools_StartupElement::Awake() {
  if (auto* tools = Find<IDebugTools>()) tools->Begin();
}

void InAppDebugTools_StartupElement::Prepare() {
  m_asked = engine::Loop::Current().RealTime();
  if (auto* tools = Find<IDebugTools>()) tools->Fetch();
}

engine::Routine InAppDebugTools_StartupElement::Wait(StartupRun run) {
  if (m_asked < 0) Prepare();  // the app starts anew: somebody else may sign in, and the operators may have changed it
  const auto* tools = Find<IDebugTools>();
  const double latest = std::exchange(m_asked, -1) + LongestWait;
  co_await engine::When(
      [tools, latest] { return !tools || tools->AreReady() || engine::Loop::Current().RealTime() >= latest; });
  run.NotifyCompleted();
}

}  // namespace core
