#include "engine/system.h"

#include <QtCore/QTimer>
#include <QtGui/QDesktopServices>
#include <QtGui/QFileOpenEvent>
#include <QtGui/QGuiApplication>
#include <QtGui/QKeyEvent>
#include <QtGui/QWindow>
#include <csignal>

#ifdef QT_DBUS_LIB
#include <QtDBus/QDBusConnection>
#include <QtDBus/QDBusMessage>
#include <QtDBus/QDBusPendingReply>
#endif

#include "engine/sound.h"
#include "engine/web.h"

namespace engine {
namespace {

constexpr std::chrono::seconds UntilBus{10};
constexpr std::chrono::milliseconds UntilEnd{500};
constexpr double SecondsAsleep = 10;  // between two frames

volatile std::sig_atomic_t isToldToEnd = 0;

// Ctrl+C, a terminal that closes and a user who logs out end the app as its window does; a second Ctrl+C, at once.
void HearSignals() {
  const auto hear = [](int signal) {
    isToldToEnd = 1;
    if (signal == SIGINT) std::signal(signal, SIG_DFL);
  };
  for (const int signal : {SIGINT, SIGTERM, SIGHUP})
    if (std::signal(signal, hear) == SIG_IGN) std::signal(signal, SIG_IGN);  // as nohup wants it
}

bool IsBack(const QKeyEvent& key) {
  return !key.isAutoRepeat() && (key.key() == Qt::Key_Back || key.key() == Qt::Key_Escape);
}

}  // namespace

System::System() : m_lastFrame(Loop::Current().RealTime()) {
  Loop::Current().Each(Phase::Scenes, this, [this] {
    if (isToldToEnd) Quit();
    LookForSleep();
  });
  auto* application = qobject_cast<QGuiApplication*>(QCoreApplication::instance());
  if (!application) return;
  application->installEventFilter(this);
  if (App::Current().Options().Sandbox) return;
  HearSignals();
  QGuiApplication::setQuitOnLastWindowClosed(false);
  connect(application, &QGuiApplication::lastWindowClosed, this, [this] { Quit(); });
  connect(application, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
    const bool isActive = state == Qt::ApplicationActive;
    if (isActive) TellPause(false);
    TellFocus(isActive);
    if (state == Qt::ApplicationSuspended || state == Qt::ApplicationHidden) TellPause(true);
  });
}

System::~System() { EndLife(); }

bool System::eventFilter(QObject* target, QEvent* event) {
  if (event->type() == QEvent::FileOpen) {
    m_onLink(static_cast<QFileOpenEvent*>(event)->url().toString(QUrl::FullyEncoded).toStdString());
    return true;
  }
  if (event->type() == QEvent::WindowStateChange && target->isWindowType() &&
      static_cast<QWindow*>(target)->windowStates().testFlag(Qt::WindowMinimized))
    m_onUnseen();
  // A key comes by again for each item that it is offered to: the window's turn is the first.
  if ((event->type() != QEvent::KeyPress && event->type() != QEvent::KeyRelease) || !target->isWindowType())
    return false;
  const auto& key = static_cast<const QKeyEvent&>(*event);
  if (!IsBack(key)) return false;
  auto& notice = event->type() == QEvent::KeyPress ? m_onBackPressed : m_onBackReleased;
  notice();
  return key.key() == Qt::Key_Back;  // left alone, it would close the app
}

// Before anything else in the first frame after it.
void System::LookForSleep() {
  const double now = Loop::Current().RealTime();
  if (now - std::exchange(m_lastFrame, now) > SecondsAsleep) m_onUnseen();
}

bool System::OpenUrl(const std::string& url) {
  if (!Web::IsAddress(url)) {
    qWarning("An address that is neither http nor https is not opened");
    return false;
  }
  m_opened.push_back(url);
  const bool isOpened =
      App::Current().Options().Sandbox ? m_hasBrowser : QDesktopServices::openUrl(QUrl(QString::fromStdString(url)));
  if (!isOpened) m_onUrlNotOpened();
  return isOpened;
}

void System::Vibrate(double) { ++m_vibrations; }  // desktops have nothing to vibrate with

void System::KeepAwake(bool awake) {
  m_staysAwake = awake;
  UpdateAwake();
}

void System::UpdateAwake() {
  const bool awake = m_staysAwake && m_hasFocus;
  if (std::exchange(m_isAwake, awake) == awake || App::Current().Options().Sandbox) return;
#ifdef QT_DBUS_LIB
  const auto ask = [](const char* method, const QVariantList& with) {
    const QString name = QStringLiteral("org.freedesktop.ScreenSaver");
    auto call = QDBusMessage::createMethodCall(name, QStringLiteral("/org/freedesktop/ScreenSaver"), name,
                                               QString::fromLatin1(method));
    call.setArguments(with);
    return QDBusConnection::sessionBus().asyncCall(call);
  };
  if (!awake) {
    if (const uint number = std::exchange(m_awakeNumber, 0)) ask("UnInhibit", {number});
    return;
  }
  auto* waiting = new QDBusPendingCallWatcher(
      ask("Inhibit", {QCoreApplication::applicationName(), QStringLiteral("A game is being played")}), this);
  connect(waiting, &QDBusPendingCallWatcher::finished, this, [this, waiting, ask] {
    const QDBusPendingReply<uint> number = *waiting;
    waiting->deleteLater();
    if (!number.isValid()) return;
    // The focus may have gone meanwhile, and even come back.
    if (m_isAwake && !m_awakeNumber)
      m_awakeNumber = number.value();
    else
      ask("UnInhibit", {number.value()});
  });
#endif
}

void System::OnLowMemory(Owner* owner, std::function<void()> action) {
  m_onLowMemory.Add(owner, std::move(action));
  if (std::exchange(m_hearsLowMemory, true) || App::Current().Options().Sandbox) return;
#ifdef QT_DBUS_LIB
  // Once the app has started: the way to the bus takes a moment. From any service, since to ask who has the name would
  // wait for an answer.
  QTimer::singleShot(UntilBus, this, [this] {
    QDBusConnection::systemBus().connect({}, QStringLiteral("/org/freedesktop/LowMemoryMonitor"),
                                         QStringLiteral("org.freedesktop.LowMemoryMonitor"),
                                         QStringLiteral("LowMemoryWarning"), this, SLOT(hearLowMemory(uchar)));
  });
#endif
}

void System::hearLowMemory(uchar) { TellLowMemory(); }

void System::Quit(int code) {
  if (std::exchange(m_quitCode, code)) return;
  m_onUnseen();
  m_onQuit();
  if (App::Current().Options().Sandbox) return;
  for (auto* window : QGuiApplication::topLevelWindows()) window->hide();
  Get<Sound>().SetMasterVolume(0);
  QTimer::singleShot(UntilEnd, this, [code] { QCoreApplication::exit(code); });
}

void System::TellPause(bool isPaused) {
  if (std::exchange(m_isPaused, isPaused) == isPaused) return;
  if (isPaused) m_onUnseen();
  m_onPause(isPaused);
}

void System::TellFocus(bool hasFocus) {
  if (std::exchange(m_hasFocus, hasFocus) == hasFocus) return;
  UpdateAwake();
  m_onFocus(hasFocus);
}

}  // namespace engine
