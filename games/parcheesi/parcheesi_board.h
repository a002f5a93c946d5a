#pragma once
#include "parcheesi/layout.h"
#include "shell/ui/painted.h"

namespace parcheesi {

// The board without its frame and pawns, drawn from where its cells lie.
class ParcheesiBoard : public shell::Painted {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int nearest MEMBER m_nearest NOTIFY changed)  // the colour whose nest is at the lower left

 public:
  using Painted::Painted;
  void paint(QPainter* painter) override;

 private:
  int m_nearest = int(rules::parcheesi::Color::Yellow);
};

}  // namespace parcheesi
