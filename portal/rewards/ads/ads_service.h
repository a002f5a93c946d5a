#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/app.h"
#include "engine/doors/rewarded_ads.h"
#include "engine/routine.h"
#include "engine/signal.h"

namespace portal {

struct AdsStuff {
  // The operator's one ad unit, which all rewarded videos come from. A setting of the build.
  static std::string PLACEMENT_ID() { return engine::App::Current().Setting("ads-unit", "0000000000000000"); }
};

// Videos that pay for being watched. A screen that shows one uses RewardedAd, which keeps the order of events.
class IAdsService : public engine::Service {
 public:
  engine::Signal<> AdClicked, AdLoaded;
  engine::Signal<const std::string&> AdLoadedFailed;  // the error code's name
  engine::Signal<> AdDisplayed, AdDisplayedFailed;
  engine::Signal<> AdDismissed;  // closed too early
  engine::Signal<> AdCompleted;  // it pays; may be told twice, so the first end counts

  // The first question about an ad unit starts to load its first video.
  virtual bool IsReady(const std::string& adId) = 0;
  // Asks for a video unless one is ready, and may call back when it is.
  virtual void Preload(const std::string& adId, std::function<void()> adReadyCallback = {}) = 0;
  virtual void Show(const std::string& adId, const std::string& userId, const std::string& trackId) = 0;
};

// The phone's.
class AdsMediationService : public IAdsService {
 public:
  // A video may be hidden before its reward is told.
  static constexpr double SecondsForReward = 1.5;

  AdsMediationService();

  bool IsReady(const std::string& adId) override;
  void Preload(const std::string& adId, std::function<void()> adReadyCallback) override;
  void Show(const std::string& adId, const std::string& userId, const std::string& trackId) override;

 private:
  void Hear(const engine::RewardedAds::Notice& notice);
  void Loaded(const std::string& adId);
  engine::Routine Hidden();

  engine::RewardedAds& m_sdk;
  std::string m_rewardedAdId;
  std::map<std::string, std::function<void()>> m_loadAdCallbacks;
  bool m_rewardReceived = false;
  int m_shown = 0;
};

// For builds without ads, such as the browser's.
class DummyAdsService : public IAdsService {
 public:
  bool IsReady(const std::string&) override { return false; }
  void Preload(const std::string&, std::function<void()>) override {}
  void Show(const std::string&, const std::string&, const std::string&) override {}
};

struct AdsServiceProvider {
  static IAdsService& GetAdsServiceInstance();
};

}  // namespace portal
