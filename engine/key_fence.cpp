#include "engine/key_fence.h"

#include <QtCore/QMetaMethod>
#include <QtGui/QKeyEvent>
#include <algorithm>
#include <ranges>

#include "engine/scenes.h"
#include "engine/system.h"

namespace engine {
namespace {

// The next item that takes keys and fits; null if there is none. A web page may lie on the way, which has no type that
// the sanitizer could check.
template <class Fits>
[[clang::no_sanitize("vptr")]] QQuickItem* Next(QQuickItem& from, bool isForward, Fits fits) {
  auto* const first = from.nextItemInFocusChain(isForward);
  auto* next = first;
  while (next && !fits(*next)) {
    next = next->nextItemInFocusChain(isForward);
    if (next == first) return nullptr;
  }
  return next;
}

bool IsField(const QQuickItem& item) { return item.flags() & QQuickItem::ItemAcceptsInputMethod; }
bool IsEmpty(const QQuickItem& field) { return field.property("text").toString().isEmpty(); }

// As the two are painted, of which neither holds the other.
bool IsInFrontOf(const QQuickItem& one, const QQuickItem& other) {
  const auto *front = &one, *back = &other;
  while (front->parentItem() && !front->parentItem()->isAncestorOf(back)) front = front->parentItem();
  const auto* both = front->parentItem();
  if (!both) return false;
  while (back->parentItem() != both) back = back->parentItem();
  if (front->z() != back->z()) return front->z() > back->z();
  const auto all = both->childItems();
  return all.indexOf(front) > all.indexOf(back);
}

// In which scene, that is. Within a level the last one opened is on top.
bool LiesAbove(const QObject& one, const QObject& other) {
  const auto *above = Scene::Of(&one), *below = Scene::Of(&other);
  return above && below && above != below && IsInFrontOf(*above, *below);
}

bool Hides(const KeyFence& sheet, const KeyFence& other) {
  return sheet.IsSheet() && Scene::Of(&sheet) == Scene::Of(&other) && !sheet.isAncestorOf(&other) &&
         !other.isAncestorOf(&sheet) && IsInFrontOf(sheet, other);
}

// Nobody sees what the keys would touch there.
bool Covers(const KeyFence& panel, const QQuickItem& item) {
  const auto place = [](const QQuickItem& one) { return one.mapRectToScene(one.boundingRect()); };
  return !panel.IsSheet() && IsInFrontOf(panel, item) && place(panel).contains(place(item));
}

KeyFence* TopOf(const std::vector<KeyFence*>& fences) {
  KeyFence* top = nullptr;
  for (auto* fence : fences)
    if (!top || !(LiesAbove(*top, *fence) || Hides(*top, *fence))) top = fence;
  return top;
}

}  // namespace

KeyFence::~KeyFence() {
  if (m_keeper) std::erase(m_keeper->m_closed, this);
}

void KeyFence::Close(bool isClosed) {
  if (std::exchange(m_isClosed, isClosed) == isClosed) return;
  if (isClosed && App::IsRunning()) {
    m_keeper = &App::Current().Get<KeyFences>();
    m_keeper->m_closed.push_back(this);
    TakeKeys();
  } else if (m_keeper) {
    std::erase(m_keeper->m_closed, this);
    m_keeper = nullptr;
  }
  Q_EMIT closedChanged();
}

void KeyFence::TakeKeys() {
  if (m_takesBackAlone) return;
  if (!window() || !m_keeper || m_keeper->Holding() != this) return;  // not yet, or not from what lies above
  if (!isAncestorOf(window()->activeFocusItem())) forceActiveFocus();
  if (isVisible()) write();
}

void KeyFence::componentComplete() {
  QQuickItem::componentComplete();
  if (m_isClosed) TakeKeys();  // one that was made closed had no window then
}

void KeyFence::write() {
  const auto* focused = window() ? window()->activeFocusItem() : nullptr;
  if (focused && isAncestorOf(focused) && IsField(*focused)) return;
  const auto isMine = [this](const auto& item) { return isAncestorOf(&item) && IsField(item); };
  auto* field = Next(*this, true, [&](const auto& item) { return isMine(item) && IsEmpty(item); });
  if (!field) field = Next(*this, true, isMine);
  if (field) field->forceActiveFocus();
}

bool KeyFence::HearsBack() const { return isSignalConnected(QMetaMethod::fromSignal(&KeyFence::back)); }

void KeyFence::itemChange(ItemChange change, const ItemChangeData& data) {
  QQuickItem::itemChange(change, data);
  if (change == ItemVisibleHasChanged && data.boolValue && m_isClosed) write();  // a field unseen takes no cursor
}

KeyFences::KeyFences() {
  Get<Scenes>().Window().installEventFilter(this);
  Get<System>().OnBackPressed(this, [this] {
    m_asked = Holding();
    m_hadBackKey = !m_asked.isNull();
  });
  Get<System>().OnBackReleased(this, [this] {
    if (m_asked && m_asked == Holding()) Q_EMIT m_asked->back();
  });
}

KeyFences::~KeyFences() { EndLife(); }

KeyFence* KeyFences::Holding() const {
  auto fences = m_closed;
  std::erase_if(fences, [](const auto* fence) { return fence->m_takesBackAlone && !fence->HearsBack(); });
  return TopOf(fences);
}

bool KeyFences::LetReach(const QQuickItem& item) const {
  auto fences = m_closed;
  while (auto* top = TopOf(fences)) {
    if (top->isAncestorOf(&item)) return true;
    if (!top->m_takesBackAlone || Covers(*top, item)) return false;
    std::erase(fences, top);
  }
  return true;
}

bool KeyFences::LetSee(const QObject& part) const {
  return !ScreenOver(part) && !Get<Scenes>().Window().windowStates().testFlag(Qt::WindowMinimized);
}

bool KeyFences::LetPlay(const Component& game) const { return LetSee(game) && !SheetOver(game); }

KeyFence* KeyFences::ScreenOver(const QObject& part) const {
  auto* const top = Holding();
  return top && LiesAbove(*top, part) ? top : nullptr;
}

KeyFence* KeyFences::SheetOver(const Component& game) const {
  for (auto* fence : m_closed | std::views::reverse)
    if (fence->IsSheet() && Scene::Of(fence) == game.InScene() && !fence->isAncestorOf(game.Holder())) return fence;
  return nullptr;
}

Routine KeyFences::GoBackTo(QPointer<const Component> game, bool alsoFromSheets) {
  constexpr int MostSteps = 12;  // some windows have pages
  constexpr double SecondsToAsk = 0.3;
  const auto known = m_closed;
  for (int step = 0; step < MostSteps && game; ++step) {
    auto* top = ScreenOver(*game);
    if (!top && alsoFromSheets) top = SheetOver(*game);
    if (!top || !std::ranges::count(known, top) || top->IsWritten() || !top->HearsBack()) co_return;
    Q_EMIT top->back();
    co_await RealSeconds(SecondsToAsk);
  }
}

bool KeyFences::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::KeyPress) return false;
  const int key = static_cast<QKeyEvent*>(event)->key();
  auto* fence = key == Qt::Key_Tab || key == Qt::Key_Backtab ? Holding() : nullptr;
  if (!fence) return false;
  auto* focused = Get<Scenes>().Window().activeFocusItem();
  const bool isForward = key == Qt::Key_Tab;
  auto& from = focused && LetReach(*focused) ? *focused : *fence;
  if (auto* next = Next(from, isForward, [this](const auto& item) { return LetReach(item); }))
    next->forceActiveFocus(isForward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
  return true;
}

}  // namespace engine
