#pragma once
#include <QtCore/QObject>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/signal.h"

namespace engine {

// What the system tells the app, and what the app asks of it. In a test nothing leaves the process: what was
// asked can be read back, and the notices can be sent.
class System : public QObject, public Service {
  Q_OBJECT

 public:
  System();
  ~System() override;

  // The app went to the background (true), or came back.
  void OnPause(Owner* owner, std::function<void(bool isPaused)> action) { m_onPause.Add(owner, std::move(action)); }
  void OnFocus(Owner* owner, std::function<void(bool hasFocus)> action) { m_onFocus.Add(owner, std::move(action)); }
  // Nobody sees the app any more, or has seen it for a while: its window was minimised, the device has slept, the app
  // went to the background, or it ends. A desktop tells no pause for the first two, and must not: the app would begin
  // anew after it.
  void OnUnseen(Owner* owner, std::function<void()> action) { m_onUnseen.Add(owner, std::move(action)); }
  // The device's back key, which is Escape on a keyboard.
  void OnBackPressed(Owner* owner, std::function<void()> action) { m_onBackPressed.Add(owner, std::move(action)); }
  void OnBackReleased(Owner* owner, std::function<void()> action) { m_onBackReleased.Add(owner, std::move(action)); }
  // A link opened the app while it ran. The one it was started with is the first of AppOptions::Arguments.
  void OnLink(Owner* owner, std::function<void(const std::string& link)> action) {
    m_onLink.Add(owner, std::move(action));
  }
  // The device runs short of memory: whoever can spare some gives it back.
  void OnLowMemory(Owner* owner, std::function<void()> action);
  bool IsPaused() const { return m_isPaused; }
  bool HasFocus() const { return m_hasFocus; }

  // Opens an address outside of the app. Only http and https; false for any other, and if nothing here opens it.
  bool OpenUrl(const std::string& url);
  // There is no browser, or it did not want to.
  void OnUrlNotOpened(Owner* owner, std::function<void()> action) { m_onUrlNotOpened.Add(owner, std::move(action)); }
  void Vibrate(double seconds = 0.4);
  void KeepAwake(bool awake);  // the screen, for as long as the app has the focus
  // Takes the window away, and ends the process a moment later. So does whoever closes the last window.
  void Quit(int code = 0);
  // It was asked for: what is sent now still leaves.
  void OnQuit(Owner* owner, std::function<void()> action) { m_onQuit.Add(owner, std::move(action)); }

  // For tests, and for those who bring the notices.
  void TellPause(bool isPaused);
  void TellFocus(bool hasFocus);
  void TellLowMemory() { m_onLowMemory(); }
  void HaveBrowser(bool hasBrowser) { m_hasBrowser = hasBrowser; }
  void TellLink(const std::string& link) { m_onLink(link); }
  const std::vector<std::string>& Opened() const { return m_opened; }
  int Vibrations() const { return m_vibrations; }
  bool IsKeptAwake() const { return m_isAwake; }
  std::optional<int> QuitCode() const { return m_quitCode; }

 private Q_SLOTS:
  void hearLowMemory(uchar level);

 private:
  bool eventFilter(QObject* target, QEvent* event) override;
  void UpdateAwake();
  void LookForSleep();

  Signal<bool> m_onPause, m_onFocus;
  Signal<> m_onBackPressed, m_onBackReleased, m_onUrlNotOpened, m_onLowMemory, m_onQuit, m_onUnseen;
  Signal<const std::string&> m_onLink;
  std::vector<std::string> m_opened;
  int m_vibrations = 0;
  double m_lastFrame = 0;
  bool m_hearsLowMemory = false;
  uint m_awakeNumber = 0;  // by which the desktop knows our wish
  bool m_isPaused = false, m_hasFocus = true, m_staysAwake = false, m_isAwake = false, m_hasBrowser = true;
  std::optional<int> m_quitCode;
};

}  // namespace engine
