#include "diagnostics/tools/grusk_spy_controller.h"

#include "content/assets_content_manager.h"
#include "core/configuration/ferronide_core.h"
#include "core/storage/player_pref_service.h"
#include "diagnostics/memory/memory_use.h"
#include "diagnostics/tools/facts.h"
#include "diagnostics/tools/remote_config_text.h"
#include "engine/awake.h"
#include "engine/scenes.h"

namespace diagnostics {
namespace {

using Keys = core::PlayerPrefUtils;

constexpr double UpdateRate = 1;  // seconds
constexpr int Production = 2;

// Which of the three holds at the next start.
int CurrentEnvironment() {
  const auto& core = engine::App::Current().Get<core::FerronideCore>();
  const auto* holds = &core.GetEnvironment();
  const auto& config = core.GetConfiguration();
  return holds == &config.devEnv ? 0 : holds == &config.stagingEnv ? 1 : Production;
}

}  // namespace

void GruskSpyController::Awake() {
  m_awake = std::make_shared<engine::Awake>();
  On("BTN_Close", [this] { Unload(); });
  On("BTN_SpyFree", [] {
    FreeUnusedResources();
    ReturnFreedMemory();
    qInfo("Resources unloaded.");
  });
  On("BTN_SpyRemote", [this] { Set(m_remoteConfig, m_remoteConfig.isEmpty() ? RemoteConfigText() : QString()); });
  ListenToChoices();
  ShowFacts();
}

void GruskSpyController::ListenToChoices() {
  auto& preferences = Get<core::PlayerPrefService>();
  Set(m_environment, CurrentEnvironment());
  Set(m_bingoEnvironment, preferences.GetInt(Keys::EnvBingoChangedKey) ? 1 : 0);
  OnSelect("DRP_SpyEnvironment", [&preferences](int index) {
    qInfo("[GruskSpyController] Changed ENVIROMENT: %d", index + 1);
    preferences.SetInt(Keys::EnvChangedKey, index + 1);
  });
  OnSelect("DRP_SpyBingo", [&preferences](int index) {
    qInfo("[GruskSpyController] Changed BINGO ENVIROMENT: %d", index);
    preferences.SetInt(Keys::EnvBingoChangedKey, index);
  });
}

void GruskSpyController::Update(double) {
  // Whatever the game's clock does.
  const double now = engine::Loop::Current().RealTime();
  ++m_frames;
  if (now < m_since + UpdateRate) return;
  m_framesPerSecond = int(m_frames / (now - std::exchange(m_since, now)) + 0.5);
  m_frames = 0;
  ShowFacts();
}

void GruskSpyController::ShowFacts() {
  const auto scenes = Get<engine::Scenes>().Loaded();
  std::string names;
  for (const auto* scene : scenes) names += (names.empty() ? "" : ", ") + scene->Name();
  auto facts = Facts();
  facts.insert(facts.end(), {{"FPS", std::to_string(m_framesPerSecond)},
                             {"Allocated Memory Size", std::to_string(AllocatedMemory() >> 20) + " Mb"},
                             {"F7N Endpoint", Get<core::FerronideCore>().GetConfiguration().prodEnv.url},
                             {"Assets URL", Get<content::AssetsContentManager>().GetRemoteAssetsURL()},
                             {"Number of scenes", std::to_string(scenes.size())}});
  if (const auto* slots = Find<ISlotsFacts>(); slots && m_environment != Production) {
    const auto more = slots->Read();
    facts.insert(facts.end(), more.begin(), more.end());
  }
  Set(m_scenes, names);
  Set(m_facts, ForQml(facts));
}

}  // namespace diagnostics
