#include "engine/doors/web_page.h"

#include <unistd.h>

#include <QtCore/QJsonDocument>
#include <QtCore/QJsonObject>
#include <QtCore/QProcess>
#include <QtGui/QOpenGLContext>
#include <QtQuick/QSGRendererInterface>

#include "engine/scenes.h"
#include "engine/sound.h"
#include "engine/web.h"

void qt_gl_set_global_share_context(QOpenGLContext* context);  // Qt's, which no header of it tells

namespace engine {
namespace {

constexpr const char* WithoutSandbox = "QTWEBENGINE_DISABLE_SANDBOX";

// The browser keeps each page in a sandbox. The system lends it to nobody who is root, and in some containers to nobody
// at all, or only without the rights in it that it needs: there the browser would end the app, unless it is told to do
// without.
bool HasPageSandbox() {
  static const bool has = [] {
    if (qEnvironmentVariableIsSet(WithoutSandbox)) return false;
    const QStringList asked{QStringLiteral("--user"), QStringLiteral("--map-root-user"), QStringLiteral("true")};
    const bool can = geteuid() != 0 && QProcess::execute(QStringLiteral("unshare"), asked) == 0;
    if (!can) qputenv(WithoutSandbox, "1");
    return can;
  }();
  return has;
}

// The browser's pictures reach the window through a context that shares with the window's own. Qt would make one at the
// app's start, if asked before it: up to 90 ms and 57 MB, also for those who never see a page.
void ShareGraphics(QQuickWindow& window) {
  if (QOpenGLContext::globalShareContext()) return;
  auto* shared = new QOpenGLContext;  // the browser needs it until the process ends
  const auto resource = QSGRendererInterface::OpenGLContextResource;
  if (auto* own = static_cast<QOpenGLContext*>(window.rendererInterface()->getResource(&window, resource))) {
    shared->setFormat(own->format());
    shared->setShareContext(own);
    shared->create();
  }
  qt_gl_set_global_share_context(shared);
}

}  // namespace

WebPage::WebPage() {
  Loop::Current().Each(Phase::LateUpdates, this, [this] {
    if (m_page) m_page->setProperty("audioMuted", Get<Sound>().MasterVolume() == 0);
  });
}

WebPage::~WebPage() {
  EndLife();
  delete m_page;
}

bool WebPage::mayOpen(const QUrl& address) const {
  if (!Web::IsAddress(address.toString().toStdString())) return false;
  if (HasPageSandbox() || address.host() == QStringLiteral("127.0.0.1")) return true;
  qWarning("No page from another machine is opened: there is no sandbox for it here, for example since you are root");
  return false;
}

bool WebPage::Load(const std::string& url) {
  const QUrl address(QString::fromStdString(url));
  if (!mayOpen(address)) return false;
  Close();
  m_isOpen = true;
  auto& window = Get<Scenes>().Window();
  ShareGraphics(window);
  m_page = Get<Scenes>().Spawn(
      "WebPage", *window.contentItem(),
      {{QStringLiteral("door"), QVariant::fromValue<QObject*>(this)}, {QStringLiteral("address"), address}});
  Draw();
  if (!m_page) Loop::Current().Once(Phase::Routines, LifeOf(), {}, [this] { fail(); });
  return true;
}

void WebPage::SetFrame(const QRectF& frame) {
  m_frame = frame;
  Draw();
}

void WebPage::SetOpacity(double opacity) {
  m_opacity = opacity;
  Draw();
}

void WebPage::Show(bool fades, double seconds, Reply<Nothing> shown) {
  if (fades) m_seen = 0;
  Fade(1, fades ? seconds : 0, std::move(shown));
}

void WebPage::Hide(bool fades, double seconds, Reply<Nothing> hidden) {
  Fade(0, fades ? seconds : 0, std::move(hidden));
}

void WebPage::Fade(double to, double seconds, Reply<Nothing> done) {
  m_fading.Stop();
  const auto step = [this](double seen) {
    m_seen = seen;
    Draw();
  };
  if (seconds > 0) {
    m_fading = Tween(seconds, m_seen, to, step).On(Clock::Real).OnComplete([done] { done.Succeed({}); }).Start(this);
    return;
  }
  step(to);
  done.Succeed({});
}

void WebPage::Draw() {
  if (!m_page) return;
  m_page->setPosition(m_frame.topLeft());
  m_page->setSize(m_frame.size());
  m_page->setOpacity(m_opacity * m_seen);
  m_page->setEnabled(m_page->opacity() > 0);  // what can't be seen takes no touch
}

void WebPage::Close() {
  m_fading.Stop();
  m_asked.clear();
  m_isOpen = m_isFinished = false;
  m_seen = 0;
  if (!m_page) return;
  m_page->setProperty("door", QVariant());  // it may be the one who asks for it
  m_page->setVisible(false);
  m_page->deleteLater();
  m_page = nullptr;
}

void WebPage::Run(const std::string& script, Reply<std::string> said) {
  if (!m_page) return said.Fail(Status::Unavailable, "there is no page");
  m_asked[++m_scripts] = std::move(said);
  QMetaObject::invokeMethod(m_page, "run", Q_ARG(QVariant, QString::fromStdString(script)), Q_ARG(QVariant, m_scripts));
}

void WebPage::answer(int script, const QString& said, const QString& refusal) {
  const auto asked = m_asked.extract(script);
  if (!asked) return;
  if (!refusal.isEmpty()) return asked.mapped().Fail(Status::Unknown, refusal.toStdString());
  asked.mapped().Succeed(said.toStdString());
}

// The app waits for the address that it gave. Where the page goes from there is its own affair.
void WebPage::finish(int httpStatus) {
  if (!std::exchange(m_isFinished, true)) m_onFinished(httpStatus);
}

void WebPage::hear(const QString& message) {
  const QJsonObject told = QJsonDocument::fromJson(message.toUtf8()).object();
  Message heard{told[QStringLiteral("name")].toString().toStdString(), {}};
  const QJsonObject fields = told[QStringLiteral("fields")].toObject();
  for (auto field = fields.begin(); field != fields.end(); ++field)
    heard.Fields[field.key().toStdString()] = field->toVariant().toString().toStdString();
  m_onMessage(heard);
}

void WebPage::leave() {
  Close();
  m_onClosed();
}

void WebPage::fail() { m_onBroken(); }

}  // namespace engine
