#include "core/startup/scene_steps.h"

#include "core/navigation.h"
#include "engine/scenes.h"
#include "engine/tween.h"

namespace core {

engine::Routine LoadAdditiveScene_StartupElement::Load(StartupRun run) {
  const auto operation = Get<INavigationService>().LoadScene(m_sceneName.toStdString());
  co_await operation;
  co_await engine::EndOfFrame();
  operation.Loaded() ? run.NotifyCompleted() : run.NotifyError();
}

engine::Routine TemplateInstancer_StartupElement::Make(StartupRun run) {
  QObject* made = m_original->create(m_original->creationContext());
  if (auto* item = qobject_cast<QQuickItem*>(made)) {
    item->setParent(Holder());
    item->setParentItem(Holder());
  }
  co_await engine::NextFrame();
  made ? run.NotifyCompleted() : run.NotifyError();
}

engine::Routine ObjectEnabler_StartupElement::Enable(StartupRun run) {
  m_target->setVisible(true);
  for (auto* component : engine::Scenes::AllIn<Component>(m_target)) component->SetActive(true);
  co_await engine::NextFrame();
  run.NotifyCompleted();
}

engine::Routine WaitForSeconds_StartupElement::Wait(StartupRun run) {
  co_await engine::Seconds(m_secondsToWait);
  run.NotifyCompleted();
}

engine::Routine FadeCanvasGroup_StartupElement::Fade(StartupRun run) {
  co_await engine::Tween(m_fadeTime, m_canvasGroup->opacity(), m_fadeToValue,
                         [this](double opacity) { m_canvasGroup->setOpacity(opacity); });
  run.NotifyCompleted();
}

}  // namespace core
