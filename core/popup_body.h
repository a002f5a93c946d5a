#pragma once
#include <QtCore/QPointer>
#include <memory>

#include "core/popup_view.h"
#include "engine/app.h"
#include "engine/routine.h"
#include "engine/scene.h"

namespace core {

// One popup on the screen: binds the view in its scene to its model, opens and closes it, and tells the model.
class PopupBody : public engine::Piece {
 public:
  explicit PopupBody(std::shared_ptr<core::PopupModel> model) : m_model(std::move(model)) {}

  core::PopupModel& PopupModel() const { return *m_model; }
  engine::Scene* Scene() const { return m_scene; }
  void SetScene(engine::Scene& scene) { m_scene = &scene; }

  void SetPopupView(NoModelPopupView& view);
  void Open();
  // A popup that is still to open closes right after it has.
  void Close();

  // After the model has been told. The body may end in it.
  engine::Signal<> OnClosed;

 private:
  engine::Routine Opening();
  engine::Routine Closing();

  const std::shared_ptr<core::PopupModel> m_model;
  QPointer<engine::Scene> m_scene;
  QPointer<NoModelPopupView> m_view;
  bool m_hasOpened = false;
  bool m_isToClose = false;
};

}  // namespace core
