#include "social/panel/extended_canvas_controller.h"

#include "engine/scenes.h"
#include "social/panel/social_panel_profile_controller.h"
#include "tables/chat/chat_controller.h"

namespace social {

void ExtendedCanvasController::Awake() {
  On("BTN_FoldPanel", [this] {
    Set(m_isShown, !m_isShown);
    Start();
  });
  auto& scenes = Get<engine::Scenes>();
  scenes.OnLoaded(this, [this](engine::Scene&) { LayOut(); });
  for (const auto resized : {&QWindow::widthChanged, &QWindow::heightChanged})
    connect(&scenes.Window(), resized, this, [this] { LayOut(); });
}

void ExtendedCanvasController::Start() {
  LayOut();
  if (auto* chat = engine::Scenes::FindIn<tables::ChatController>(InScene())) chat->Stand(m_isShown);
}

void ExtendedCanvasController::Destroyed() { GiveOthers(1); }

void ExtendedCanvasController::LayOut() { GiveOthers(1 - ShareOfWindow * (m_isShown ? 1 : RestOfStrip)); }

void ExtendedCanvasController::GiveOthers(double share) {
  const auto* own = InScene();
  if (!own || !own->parentItem()) return;
  const QSizeF window = Get<engine::Scenes>().Units();
  for (auto* item : own->parentItem()->childItems()) {
    auto* scene = qobject_cast<engine::Scene*>(item);
    if (!scene || scene == own || engine::Scenes::FindIn<SocialPanelProfileController>(scene)) continue;
    scene->setTransformOrigin(QQuickItem::TopLeft);
    scene->setScale(share);
    scene->setSize({window.width(), window.height() / share});
  }
}

}  // namespace social
