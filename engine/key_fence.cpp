#include "engine/key_fence.h"

#include <QtGui/QKeyEvent>

#include "engine/scenes.h"
#include "engine/system.h"

namespace engine {

KeyFence::~KeyFence() {
  if (m_keeper) std::erase(m_keeper->m_closed, this);
}

void KeyFence::Close(bool isClosed) {
  if (std::exchange(m_isClosed, isClosed) == isClosed) return;
  if (isClosed && App::IsRunning()) {
    m_keeper = &App::Current().Get<KeyFences>();
    m_keeper->m_closed.push_back(this);
    if (!window() || !isAncestorOf(window()->activeFocusItem())) forceActiveFocus();
  } else if (m_keeper) {
    std::erase(m_keeper->m_closed, this);
    m_keeper = nullptr;
  }
  Q_EMIT closedChanged();
}

KeyFences::KeyFences() {
  Get<Scenes>().Window().installEventFilter(this);
  Get<System>().OnBackPressed(this, [this] { m_asked = Holding(); });
  Get<System>().OnBackReleased(this, [this] {
    if (m_asked && m_asked == Holding()) Q_EMIT m_asked->back();
  });
}

KeyFences::~KeyFences() { EndLife(); }

KeyFence* KeyFences::Holding() const {
  if (m_closed.empty()) return nullptr;
  auto* fence = m_closed.back();
  const auto* focused = Get<Scenes>().Window().activeFocusItem();
  const auto* scene = Scene::Of(fence);
  const bool isInFront = scene && scene->isAncestorOf(focused) && focused != fence && !fence->isAncestorOf(focused);
  return isInFront ? nullptr : fence;
}

bool KeyFences::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::KeyPress) return false;
  const int key = static_cast<QKeyEvent*>(event)->key();
  auto* fence = key == Qt::Key_Tab || key == Qt::Key_Backtab ? Holding() : nullptr;
  if (!fence) return false;
  auto* focused = Get<Scenes>().Window().activeFocusItem();
  const bool isForward = key == Qt::Key_Tab;
  auto* const first = (fence->isAncestorOf(focused) ? focused : fence)->nextItemInFocusChain(isForward);
  auto* next = first;
  while (next && !fence->isAncestorOf(next)) {
    next = next->nextItemInFocusChain(isForward);
    if (next == first) return true;  // there is nothing in it for the keys
  }
  if (next) next->forceActiveFocus(isForward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
  return true;
}

}  // namespace engine
