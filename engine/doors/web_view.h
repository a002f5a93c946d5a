#pragma once
#include <QtCore/QRectF>
#include <functional>
#include <map>
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "engine/signal.h"

namespace engine {

// One web page inside the app. It opens http and https addresses only.
class WebView : public Service {
 public:
  virtual bool Load(const std::string& url) = 0;   // false: not an address that may be opened
  virtual void SetFrame(const QRectF& frame) = 0;  // in the window's units
  virtual void SetOpacity(double opacity) = 0;
  virtual void Show(bool fades, double seconds, Reply<Nothing> shown) = 0;
  virtual void Hide(bool fades, double seconds, Reply<Nothing> hidden) = 0;
  virtual void Close() = 0;  // without a notice
  virtual bool IsOpen() const = 0;
  // Fails if the page refuses; else what the script comes to, as text.
  virtual void Run(const std::string& script, Reply<std::string> said = {}) = 0;

  void OnFinished(Owner* owner, std::function<void(int httpStatus)> action) {
    m_onFinished.Add(owner, std::move(action));
  }
  // The player closed the page.
  void OnClosed(Owner* owner, std::function<void()> action) { m_onClosed.Add(owner, std::move(action)); }
  // The page has died of itself, for example for want of memory. What is left of it is closed as any other.
  void OnBroken(Owner* owner, std::function<void()> action) { m_onBroken.Add(owner, std::move(action)); }
  // The page's script calls the app.
  struct Message {
    std::string Name;
    std::map<std::string, std::string> Fields;
  };
  void OnMessage(Owner* owner, std::function<void(const Message&)> action) {
    m_onMessage.Add(owner, std::move(action));
  }
  void ForgetListeners(Owner* owner) {
    m_onFinished.Remove(owner);
    m_onClosed.Remove(owner);
    m_onBroken.Remove(owner);
    m_onMessage.Remove(owner);
  }

 protected:
  Signal<int> m_onFinished;
  Signal<> m_onClosed, m_onBroken;
  Signal<const Message&> m_onMessage;
};

// Shows nothing; every page finishes with status 200 in the next frame, unless told otherwise.
class PlayWebView : public WebView, public Recorder {
 public:
  bool Load(const std::string& url) override;
  void SetFrame(const QRectF& frame) override;
  void SetOpacity(double opacity) override;
  void Show(bool fades, double seconds, Reply<Nothing> shown) override;
  void Hide(bool fades, double seconds, Reply<Nothing> hidden) override;
  void Close() override;
  bool IsOpen() const override { return !m_url.empty(); }
  void Run(const std::string& script, Reply<std::string> said) override;

  void FinishWith(int httpStatus) { m_status = httpStatus; }  // 0: the test tells when
  void TellFinished(int httpStatus) { m_onFinished(httpStatus); }
  void TellClosed();
  void TellBroken() { m_onBroken(); }
  void TellMessage(const Message& message) { m_onMessage(message); }
  // What the page says to a script; it says nothing to others, and refuses none.
  std::function<Result<std::string>(const std::string& script)> Says;
  const std::string& Url() const { return m_url; }

 private:
  Routine Finish(std::string url, int status);
  Routine Later(double seconds, Reply<Nothing> reply);
  std::string m_url;
  int m_status = 200;
};

}  // namespace engine
