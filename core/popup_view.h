#pragma once
#include <QtQml/qqmlregistration.h>
#include <memory>

#include "core/popup_model.h"
#include "engine/component.h"

namespace core {

// The component in a popup's scene that shows its model. The scene moves between closed and open as `isOpen`
// says, and takes `seconds` for each way.
class NoModelPopupView : public engine::Component {
  Q_OBJECT
  QML_ANONYMOUS
  Q_PROPERTY(bool isOpen READ IsOpen NOTIFY changed)
  Q_PROPERTY(double seconds MEMBER m_seconds NOTIFY changed)

 public:
  using Component::Component;

  bool IsOpen() const { return m_isOpen; }
  void SetIsOpen(bool isOpen) { Set(m_isOpen, isOpen); }
  double Seconds() const { return m_seconds; }

  engine::Signal<> OnCloseButtonPressed;

  virtual void SetPopupModel(std::shared_ptr<PopupModel> model) = 0;
  virtual void Init() {}  // once it has its model
  virtual void Open() {}
  // Asks for the popup to be closed.
  void Close() { OnCloseButtonPressed(); }

 private:
  bool m_isOpen = false;
  double m_seconds = 0;
};

// The same for one kind of model: `class ProfileView : public PopupView<ProfilePopupModel>`.
template <class Model>
class PopupView : public NoModelPopupView {
 public:
  using NoModelPopupView::NoModelPopupView;

  void SetPopupModel(std::shared_ptr<core::PopupModel> model) override {
    PopupModel = std::dynamic_pointer_cast<Model>(std::move(model));
    if (PopupModel)
      OnDataBound();
    else
      qWarning("[PopupView] Cannot cast PopupModel to type %s", typeid(Model).name());
  }

 protected:
  virtual void OnDataBound() {}  // the model is there: show it
  std::shared_ptr<Model> PopupModel;
};

}  // namespace core
