#include "engine/doors/web_view.h"

#include "engine/web.h"

namespace engine {
namespace {
const Provides<WebView, PlayWebView> webView;
}

bool PlayWebView::Load(const std::string& url) {
  if (!Web::IsAddress(url)) return false;
  Record("Load " + url);
  m_url = url;
  if (m_status != 0) Finish(url, m_status);
  return true;
}

Routine PlayWebView::Finish(std::string url, int status) {
  co_await NextFrame();
  if (m_url == url) m_onFinished(status);
}

void PlayWebView::SetFrame(const QRectF&) { Record("SetFrame"); }
void PlayWebView::SetOpacity(double opacity) { Record("SetOpacity " + QString::number(opacity).toStdString()); }

void PlayWebView::Show(bool, double seconds, Reply<Nothing> shown) {
  Record("Show");
  Later(seconds, std::move(shown));
}
void PlayWebView::Hide(bool, double seconds, Reply<Nothing> hidden) {
  Record("Hide");
  Later(seconds, std::move(hidden));
}

Routine PlayWebView::Later(double seconds, Reply<Nothing> reply) {
  co_await RealSeconds(seconds);
  reply.Succeed({});
}

void PlayWebView::Close() {
  Record("Close");
  m_url.clear();
}

void PlayWebView::Run(const std::string& script, Reply<std::string> said) {
  Record("Run " + script);
  said(Says ? Says(script) : Result<std::string>::Success({}));
}

void PlayWebView::TellClosed() {
  m_url.clear();
  m_onClosed();
}

}  // namespace engine
