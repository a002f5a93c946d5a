#pragma once
#include <QtCore/QObject>
#include <QtCore/QPointer>
#include <QtCore/QUrl>
#include <QtQuick/QQuickItem>

#include "engine/doors/web_view.h"
#include "engine/tween.h"

namespace engine {

// The page on a desktop, as WebPage.qml shows it. Its browser, Qt's own, is loaded with the first page: until then it
// costs nothing. A page can show, sound, and speak with the app by `Hostra.postMessage({name, fields})`; it gets no
// file, keeps none, and opens no window.
class WebPage : public QObject, public WebView {
  Q_OBJECT

 public:
  WebPage();
  ~WebPage() override;

  bool Load(const std::string& url) override;
  void SetFrame(const QRectF& frame) override;
  void SetOpacity(double opacity) override;
  void Show(bool fades, double seconds, Reply<Nothing> shown) override;
  void Hide(bool fades, double seconds, Reply<Nothing> hidden) override;
  void Close() override;
  bool IsOpen() const override { return m_isOpen; }
  void Run(const std::string& script, Reply<std::string> said) override;

  // For WebPage.qml.
  Q_INVOKABLE bool mayOpen(const QUrl& address) const;
  Q_INVOKABLE void finish(int httpStatus);
  Q_INVOKABLE void hear(const QString& message);
  Q_INVOKABLE void answer(int script, const QString& said, const QString& refusal);
  Q_INVOKABLE void leave();
  Q_INVOKABLE void fail();

 private:
  void Fade(double to, double seconds, Reply<Nothing> done);
  void Draw();

  QPointer<QQuickItem> m_page;  // none if there is no browser
  bool m_isOpen = false, m_isFinished = false;
  QRectF m_frame;
  double m_opacity = 1, m_seen = 0;  // m_seen: how far it has faded in
  Motion m_fading;
  std::map<int, Reply<std::string>> m_asked;  // by the script's number
  int m_scripts = 0;
};

}  // namespace engine
