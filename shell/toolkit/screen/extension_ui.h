#pragma once

class QQuickItem;

namespace shell::ExtensionUI {

// Whether the player sees an item, or all of it: it is shown, and its corners lie on the screen. What other items cover
// counts as seen.
bool IsVisibleFrom(const QQuickItem& item);
bool IsFullyVisibleFrom(const QQuickItem& item);

}  // namespace shell::ExtensionUI
