#pragma once
#include <QtCore/QPointer>

#include "shell/ui/painted.h"
#include "shell/ui/surface.h"

namespace shell {

// The one shape that everything pressable and every panel is made of: a rounded face on a lip.
class Plate : public Painted {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(shell::Surface* surface READ Look WRITE SetLook NOTIFY changed)
  Q_PROPERTY(qreal radius MEMBER m_radius NOTIFY changed)
  Q_PROPERTY(qreal lip MEMBER m_lip NOTIFY changed)    // height of the darker lower edge
  Q_PROPERTY(qreal line MEMBER m_line NOTIFY changed)  // width of the rim
  Q_PROPERTY(qreal sink MEMBER m_sink NOTIFY changed)  // how far the face is pressed down

 public:
  using Painted::Painted;

  Surface* Look() const { return m_look; }
  void SetLook(Surface* look);
  void paint(QPainter* painter) override;

 protected:
  qreal Edge() const override;

 private:
  QPointer<Surface> m_look;
  qreal m_radius = 0;
  qreal m_lip = 0;
  qreal m_line = 0;
  qreal m_sink = 0;
};

}  // namespace shell
