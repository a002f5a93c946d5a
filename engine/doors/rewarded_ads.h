#pragma once
#include <set>
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/routine.h"
#include "engine/signal.h"

namespace engine {

// Videos that pay a reward when they are watched to the end.
class RewardedAds : public Service {
 public:
  enum class Moment { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, Hidden, Rewarded };
  struct Notice {
    Moment What;
    std::string AdUnit;
    std::string Error;  // the error code's name
  };

  virtual void SetKey(const std::string& key) = 0;
  virtual void SetUser(const std::string& userId) = 0;
  virtual void SetDebug(bool debug) = 0;
  virtual void Start() = 0;
  virtual bool IsStarted() const = 0;
  virtual void Load(const std::string& adUnit) = 0;
  virtual bool IsReady(const std::string& adUnit) const = 0;
  virtual void Show(const std::string& adUnit, const std::string& placement) = 0;

  void OnStarted(Owner* owner, std::function<void()> action) { m_onStarted.Add(owner, std::move(action)); }
  void OnNotice(Owner* owner, std::function<void(const Notice&)> action) { m_onNotice.Add(owner, std::move(action)); }

 protected:
  Signal<> m_onStarted;
  Signal<const Notice&> m_onNotice;
};

// Shows no picture: a video is loaded at once, lasts some seconds and pays, unless told otherwise.
class PlayRewardedAds : public RewardedAds, public Recorder {
 public:
  void SetKey(const std::string& key) override;
  void SetUser(const std::string& userId) override;
  void SetDebug(bool debug) override;
  void Start() override;
  bool IsStarted() const override { return m_isStarted; }
  void Load(const std::string& adUnit) override;
  bool IsReady(const std::string& adUnit) const override { return m_ready.contains(adUnit); }
  void Show(const std::string& adUnit, const std::string& placement) override;

  // Nothing happens by itself any more: the test tells each moment, in any order.
  void Script() { m_isScripted = true; }
  void Tell(Moment what, const std::string& adUnit = {}, const std::string& error = {});
  void TellStarted();

  static constexpr double VideoSeconds = 3;

 private:
  Routine PlayVideo(std::string adUnit);
  std::set<std::string> m_ready;
  std::string m_lastUnit;
  bool m_isStarted = false, m_isScripted = false;
};

}  // namespace engine
