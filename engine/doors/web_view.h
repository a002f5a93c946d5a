#pragma once
#include <QtCore/QRectF>
#include <functional>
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
  virtual void Run(const std::string& script) = 0;

  void OnFinished(Owner* owner, std::function<void(int httpStatus)> action) {
    m_onFinished.Add(owner, std::move(action));
  }
  // The player closed the page.
  void OnClosed(Owner* owner, std::function<void()> action) { m_onClosed.Add(owner, std::move(action)); }
  // The page's script calls the app.
  void OnMessage(Owner* owner, std::function<void(const std::string& text)> action) {
    m_onMessage.Add(owner, std::move(action));
  }
  void ForgetListeners(Owner* owner) {
    m_onFinished.Remove(owner);
    m_onClosed.Remove(owner);
    m_onMessage.Remove(owner);
  }

 protected:
  Signal<int> m_onFinished;
  Signal<> m_onClosed;
  Signal<const std::string&> m_onMessage;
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
  void Run(const std::string& script) override;

  void FinishWith(int httpStatus) { m_status = httpStatus; }  // 0: the test tells when
  void TellFinished(int httpStatus) { m_onFinished(httpStatus); }
  void TellClosed();
  void TellMessage(const std::string& text) { m_onMessage(text); }
  const std::string& Url() const { return m_url; }

 private:
  Routine Finish(std::string url, int status);
  Routine Later(double seconds, Reply<Nothing> reply);
  std::string m_url;
  int m_status = 200;
};

}  // namespace engine
