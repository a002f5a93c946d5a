#pragma once
#include <QtCore/QPointer>
#include <QtWidgets/QFileDialog>

#include "engine/doors/photo_picker.h"

// The desktop's own dialog for files. It begins with the player's pictures.
class PhotoDialog : public engine::PhotoPicker {
 public:
  ~PhotoDialog() override { delete m_dialog; }
  void Pick(const std::string& title, engine::Reply<std::string> reply) override;

 private:
  QPointer<QFileDialog> m_dialog;  // while it is open
};
