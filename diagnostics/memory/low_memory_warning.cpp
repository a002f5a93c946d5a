#include "diagnostics/memory/low_memory_warning.h"

#include "engine/scenes.h"

namespace diagnostics {

void LowMemoryWarning::Awake() {
  On("BTN_LowMemoryOk", [this] {
    if (m_isShown) Close();
  });
}

engine::Routine LowMemoryWarning::Close() {
  Set(m_isShown, false);
  co_await engine::RealSeconds(m_seconds);
  Get<engine::Scenes>().Unload(*InScene());
}

}  // namespace diagnostics
