#include "core/startup/device_steps.h"

#include <QtCore/QDebug>

#include "engine/ask.h"
#include "engine/device.h"
#include "engine/doors/rewarded_ads.h"
#include "engine/doors/sign_in.h"
#include "engine/system.h"

namespace core {

void EngineAppSettings_StartupElement::Initialize(StartupRun run) {
  Get<engine::System>().KeepAwake(true);
  run.NotifyCompleted();
}

void CheckConnection_StartupElement::Initialize(StartupRun run) {
  if (Get<engine::Device>().Reach() == engine::Reach::None)
    run.NotifyError("NETWORK_ERROR_CONNECTION");
  else
    run.NotifyCompleted();
}

engine::Routine FacebookSDKInitialize_StartupElement::Start(StartupRun run) {
  auto& facebook = Get<engine::FacebookDoor>();
  for (int attempt = 0; attempt < 2 && !facebook.IsReady(); ++attempt)
    co_await engine::Ask(facebook, &engine::FacebookDoor::Start);
  if (facebook.IsReady())
    facebook.ActivateApp();
  else
    qWarning("[FacebookSDKInitialize_StartupElement]: Couldn't initialize Facebook SDK.");
  run.NotifyCompleted();
}

engine::Routine AdsSdk_StartupElement::Start(StartupRun run) {
  auto& ads = Get<engine::RewardedAds>();
  if (!ads.IsStarted()) {
    ads.SetKey(engine::App::Current().Setting("ads-key"));
    ads.Start();
    co_await engine::When([&ads] { return ads.IsStarted(); }, LongestWait);
  }
  run.NotifyCompleted();
}

}  // namespace core
