#pragma once
#include <string>

#include "engine/app.h"
#include "engine/scenes.h"

namespace diagnostics {

// Opens a scene that comes by itself: whoever is writing something goes on with it.
inline void OpenQuietly(engine::Owner* owner, const std::string& name) {
  auto& scenes = engine::App::Current().Get<engine::Scenes>();
  if (scenes.IsLoaded(name) || scenes.IsLoading(name)) return;
  const QPointer<QQuickItem> written = scenes.Window().activeFocusItem();
  scenes.Load(name).Then(owner, [written] {
    if (written) written->forceActiveFocus();
  });
}

}  // namespace diagnostics
