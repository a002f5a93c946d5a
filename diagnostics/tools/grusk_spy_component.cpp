#include "diagnostics/tools/grusk_spy_component.h"

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "diagnostics/tools/game_console.h"
#include "diagnostics/tools/grusk_spy_controller.h"
#include "engine/pointer.h"

namespace diagnostics {
namespace {

bool IsOnVersion(QPointF point) {
  const auto* settings = engine::App::Current().Get<engine::Scenes>().Named(core::SceneUtils::SettingsScene);
  if (!settings) return false;
  const auto* label = settings->findChild<QQuickItem*>(QLatin1String(GruskSpyComponent::VersionLabel));
  return label && label->isVisible() && label->contains(label->mapFromItem(settings->parentItem(), point));
}

void OpenSpy() {
  auto& navigation = engine::App::Current().Get<core::INavigationService>();
  const auto scene = engine::Scenes::SceneNameOf(GruskSpyController::staticMetaObject);
  if (!navigation.SceneExists(scene)) navigation.LoadScene(scene);
}

}  // namespace

void GruskSpyComponent::Awake() {
  Get<engine::Pointer>().OnPress(this, [this](QPointF at) {
    if (IsOnVersion(at)) OnClick();
  });
  Get<GameConsole>().AddCommand(this, {.Command = "spy",
                                       .HelpText = "The build, the scenes, the memory and the backend",
                                       .ExecuteCommand =
                                           [](const auto&) {
                                             OpenSpy();
                                             return GameConsoleErrors::Ok;
                                           },
                                       .CloseConsoleAfterSuccessExecution = true});
}

void GruskSpyComponent::OnClick() {
  const double now = engine::Loop::Current().RealTime();
  if (now > std::exchange(m_lastClick, now) + TIME_BETWEEN_CLICKS) m_counter = 0;
  if (m_counter++ < MAX_COUNT) return;
  m_counter = 0;
  OpenSpy();
}

}  // namespace diagnostics
