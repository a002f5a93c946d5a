#pragma once
#include "core/popup_view.h"

namespace stage {

struct ProbePopupModel : core::PopupModel {
  core::PopupType PopupType() const override { return core::PopupType::UserProfile; }
  std::string Title = "Hello";
};

// A popup for the tests of popups. It opens and closes in a fifth of a second.
class ProbePopupView : public core::PopupView<ProbePopupModel> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)

 public:
  using PopupView::PopupView;

 private:
  void Awake() override {
    On("BTN_Close", [this] { Close(); });
  }
  void OnDataBound() override { Set(m_title, QString::fromStdString(PopupModel->Title)); }

  QString m_title;
};

}  // namespace stage
