#include "shell/toolkit/list/scroll_rows.h"

#include "engine/guard.h"

namespace shell {

void ScrollRows::SetRows(int count, Bind bind, SizeOf sizeOf) { Take(count, std::move(bind), std::move(sizeOf), true); }

void ScrollRows::UpdateRows(int count, Bind bind, SizeOf sizeOf) {
  Take(count, std::move(bind), std::move(sizeOf), false);
}

void ScrollRows::Take(int count, Bind bind, SizeOf sizeOf, bool isAnew) {
  const bool isOther = m_count != count;
  m_count = count;
  m_bind = std::move(bind);
  m_sizeOf = std::move(sizeOf);
  Q_EMIT changed(isAnew);
  if (isOther) Q_EMIT countChanged();
}

void ScrollRows::SetScrollPosition(int row) {
  if (row >= 0 && row < m_count) Q_EMIT scrolledToRow(row);
}

QVariant ScrollRows::Value(int row) const {
  QVariant value;
  if (m_bind) engine::Guarded("ScrollRows", [&] { value = m_bind(row); });
  return value;
}

void ScrollRows::SetItems(const QVariantList& items) {
  m_items = items;
  Take(
      int(items.size()), [this](int row) { return m_items.value(row); }, {}, true);
}

}  // namespace shell
