#include "shell/showeable.h"

#include <algorithm>

#include "engine/guard.h"

namespace shell {
namespace {
constexpr double SecondsToDarken = 0.3;
}

Showeable::Showeable(QQuickItem* parent) : QQuickItem(parent) {
  setFiltersChildMouseEvents(true);
  setOpacity(0);  // until it is shown
}

void Showeable::SetBackground(QQuickItem* background) {
  m_background = background;
  if (background) background->setOpacity(0);
}

void Showeable::SetTouchable(bool isTouchable) {
  m_isTouchable = isTouchable;
  if (!isTouchable) forceActiveFocus();  // nor by a key
}

void Showeable::Show(bool isShown) {
  SetTouchable(isShown);
  if (m_moving) m_moving->Stop();
  m_moving = Move(isShown);
}

engine::Routine Showeable::Move(bool isShown) {
  const QPointF centre = boundingRect().center();
  const QPointF away = m_spawnPoint.isValid() ? m_spawnPoint.toPointF() - centre : QPointF();
  const double seconds = (isShown ? m_msIn : m_msOut) / 1000.0;
  const double start = engine::Loop::Current().RealTime();
  for (double passed = 0;; passed = engine::Loop::Current().RealTime() - start) {
    const double part = seconds > 0 ? std::min(passed / seconds, 1.0) : 1;
    const double eased = isShown ? m_easingIn.valueForProgress(part) : 1 - m_easingOut.valueForProgress(part);
    setScale(eased);
    setPosition(away * (1 - eased));
    setOpacity(std::clamp(eased, 0.0, 1.0));
    const double dark = std::min(passed / SecondsToDarken, 1.0);
    if (m_background) m_background->setOpacity(isShown ? dark : 1 - dark);
    if (part == 1 && (dark == 1 || !m_background)) break;
    co_await engine::NextFrame();
  }
  if (isShown && m_finished) engine::Guarded("Showeable", m_finished);
}

}  // namespace shell
