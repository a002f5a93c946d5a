#pragma once
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <functional>
#include <string>

#include "engine/app.h"
#include "engine/doors/web_view.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace shell {

// The one web page inside the app, for example a game of another company. It lies over the screens, where the item is
// that it was given, and goes with that.
class WebViewService : public engine::Service {
 public:
  static constexpr double FADE_DURATION = 0.4;

  // `loaded` succeeds when the page came with status 200, `closed` when the player closed it; any other end is a
  // failure: Cancelled if the app closed the page, Unavailable if it died. Without an item the page takes the whole
  // screen. While a page is shown no other one opens.
  void OpenWebView(const std::string& url, QQuickItem* parent, engine::Reply<engine::Nothing> loaded,
                   engine::Reply<engine::Nothing> closed);
  bool IsShowing() const { return m_isShowing; }
  // To run a script in the page; null if there is none.
  engine::WebView* GetCurrentWebView();
  void ShowCurrentWebView(engine::Reply<engine::Nothing> shown = {});
  void HideCurrentWebView(engine::Reply<engine::Nothing> hidden = {});
  void DisposeCurrentWebView();  // also one that is hidden or still on its way

 private:
  engine::Routine Follow();
  void Forget();

  bool m_isShowing = false;  // loaded, and not hidden since
  QPointer<QQuickItem> m_parent;
  engine::Reply<engine::Nothing> m_loaded, m_closed;
  std::optional<engine::Routine> m_following;
};

}  // namespace shell
