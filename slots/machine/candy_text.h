#pragma once
#include "shell/ui/painted.h"

namespace slots {

// Large letters for great moments: a bright face, shaded from above, on a dark body. They shrink to the item's width;
// its height is to be half as much again as their size.
class CandyText : public shell::Painted {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
  Q_PROPERTY(int size MEMBER m_size NOTIFY changed)
  Q_PROPERTY(QColor light MEMBER m_light NOTIFY changed)  // of the face, above
  Q_PROPERTY(QColor dark MEMBER m_dark NOTIFY changed)    // and below
  Q_PROPERTY(QColor edge MEMBER m_edge NOTIFY changed)    // of the body
  Q_PROPERTY(QString font MEMBER m_font NOTIFY changed)

 public:
  using Painted::Painted;
  void paint(QPainter* painter) override;

 private:
  QString m_text, m_font = QStringLiteral("Fredoka SemiBold");
  int m_size = 120;
  QColor m_light{0xFFF6C4}, m_dark{0xFFB52A}, m_edge{0x7A1038};
};

}  // namespace slots
