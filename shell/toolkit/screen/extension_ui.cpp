#include "shell/toolkit/screen/extension_ui.h"

#include <QtQuick/QQuickItem>
#include <QtQuick/QQuickWindow>
#include <algorithm>

#include "engine/anchored_rect.h"

namespace shell::ExtensionUI {
namespace {

long CountCornersVisibleFrom(const QQuickItem& item) {
  if (!item.isVisible() || !item.window()) return 0;
  const QSizeF screen = QSizeF(item.window()->size()) * item.window()->effectiveDevicePixelRatio();
  const auto corners = engine::ScreenCorners(item);
  return std::count_if(corners.begin(), corners.end(), [&](QPointF at) {
    return at.x() >= 0 && at.x() < screen.width() && at.y() >= 0 && at.y() < screen.height();
  });
}

}  // namespace

bool IsVisibleFrom(const QQuickItem& item) { return CountCornersVisibleFrom(item) > 0; }
bool IsFullyVisibleFrom(const QQuickItem& item) { return CountCornersVisibleFrom(item) == 4; }

}  // namespace shell::ExtensionUI
