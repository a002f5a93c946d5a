#include "shell/toolkit/web/web_view_service.h"

#include "engine/guard.h"
#include "engine/scenes.h"

namespace shell {
namespace {

constexpr const char* Name = "WebViewService";
using engine::Nothing;
using engine::Reply;
using engine::Status;

}  // namespace

void WebViewService::OpenWebView(const std::string& url, QQuickItem* parent, Reply<Nothing> loaded,
                                 Reply<Nothing> closed) {
  if (m_isShowing) {
    engine::ReportFault(Name, "there is already an active web view");
    loaded.Fail(Status::FailedPrecondition, "there is already an active web view");
    return;
  }
  auto& view = Get<engine::WebView>();
  // Whoever opened a page that had not come yet hears no more of it.
  Forget();
  m_loaded = std::move(loaded);
  m_closed = std::move(closed);
  view.OnFinished(this, [this](int httpStatus) {
    m_isShowing = true;
    const auto loaded = std::exchange(m_loaded, {});
    if (httpStatus == 200)
      loaded.Succeed({});
    else
      loaded.Fail(Status::Unavailable, "The page ended with status " + std::to_string(httpStatus));
  });
  view.OnClosed(this, [this] {
    const auto closed = std::exchange(m_closed, {});
    Forget();
    closed.Succeed({});
  });

  view.OnBroken(this, [this] {
    const auto waiting = std::exchange(m_loaded.IsWanted() ? m_loaded : m_closed, {});
    DisposeCurrentWebView();
    waiting.Fail(Status::Unavailable, "The page has died");
  });

  m_parent = parent ? parent : Get<engine::Scenes>().Window().contentItem();
  m_following = Follow();
  view.SetOpacity(0);  // whoever opened it fades it in
  if (view.Load(url)) {
    view.Show(false, FADE_DURATION, {});
    return;
  }
  const auto refused = std::exchange(m_loaded, {});
  Forget();
  refused.Fail(Status::InvalidArgument, "This address may not be opened");
}

engine::Routine WebViewService::Follow() {
  QRectF frame;
  while (m_parent) {
    const QRectF now = m_parent->mapRectToScene(m_parent->boundingRect());
    if (now != frame) Get<engine::WebView>().SetFrame(frame = now);
    co_await engine::NextFrame();
  }
  Get<engine::WebView>().Close();
  m_following.reset();
  Forget();
}

void WebViewService::Forget() {
  Get<engine::WebView>().ForgetListeners(this);
  if (m_following) m_following->Stop();
  m_following.reset();
  m_isShowing = false;
  m_loaded = {};
  m_closed = {};
}

engine::WebView* WebViewService::GetCurrentWebView() {
  auto& view = Get<engine::WebView>();
  return view.IsOpen() ? &view : nullptr;
}

void WebViewService::ShowCurrentWebView(Reply<Nothing> shown) {
  if (m_isShowing) return Get<engine::WebView>().Show(true, FADE_DURATION, std::move(shown));
  engine::ReportFault(Name, "there is no active web view");
}

void WebViewService::HideCurrentWebView(Reply<Nothing> hidden) {
  if (!m_isShowing) return engine::ReportFault(Name, "there is no active web view");
  Get<engine::WebView>().Hide(false, FADE_DURATION, std::move(hidden));
  m_isShowing = false;
}

void WebViewService::DisposeCurrentWebView() {
  if (!GetCurrentWebView()) return qWarning("%s: there is no active web view", Name);
  Get<engine::WebView>().Close();
  Forget();
}

}  // namespace shell
