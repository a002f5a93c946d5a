#include "shell/toolkit/list/scroll_cells.h"

#include <QtQml/QQmlContext>

#include "engine/guard.h"

namespace shell {

ScrollCells::ScrollCells(QQuickItem* parent) : QQuickItem(parent) {
  connect(this, &ScrollCells::measuresChanged, this, [this] { Reload(false); });
}

void ScrollCells::SetRows(ScrollRows* rows) {
  if (rows == m_rows) return;
  if (m_rows) disconnect(m_rows, nullptr, this, nullptr);
  m_rows = rows;
  if (rows) {
    connect(rows, &ScrollRows::changed, this, &ScrollCells::Reload);
    connect(rows, &ScrollRows::scrolledToRow, this, [this](int row) { MoveTo(m_places.Start(row) - m_padding); });
    connect(rows, &ScrollRows::scrolledTo, this, [this](QPointF part) {
      const double way = m_isHorizontal ? part.x() : 1 - part.y();
      Q_EMIT moved(std::clamp(way, 0.0, 1.0) * (Length() - m_extent));
    });
  }
  Reload(true);
  Q_EMIT measuresChanged();
}

void ScrollCells::SetPosition(double position) {
  if (position == m_position) return;
  m_position = position;
  Follow();
  Q_EMIT positionChanged();
}

void ScrollCells::SetExtent(double extent) {
  if (extent == m_extent) return;
  const double place = FromBeginning(m_position);
  m_extent = extent;
  Q_EMIT lengthChanged();
  MoveTo(place);
  Q_EMIT positionChanged();
}

void ScrollCells::componentComplete() {
  QQuickItem::componentComplete();
  Reload(true);
}

void ScrollCells::geometryChange(const QRectF& now, const QRectF& before) {
  QQuickItem::geometryChange(now, before);
  if (now.size() == before.size()) return;
  for (size_t i = 0; i < m_cells.size(); ++i) Place(*m_cells[i], m_first + int(i));
}

void ScrollCells::Measure() {
  engine::Guarded("ScrollCells", [this] {
    const RowPlaces::Measures measures{m_cellSize, m_spacing, m_padding, m_padding};
    m_places.Set(m_rows ? m_rows->Count() : 0, measures, m_rows ? m_rows->Sizes() : nullptr);
  });
}

void ScrollCells::Reload(bool isAnew) {
  if (!isComponentComplete()) return;
  const double place = isAnew ? 0 : FromBeginning(m_position);
  // All cells are bound again, the first row in view to the cell that had it.
  for (; !m_cells.empty(); m_cells.pop_back()) m_spare.push_back(m_cells.back());
  Measure();
  Q_EMIT lengthChanged();
  MoveTo(place);
}

void ScrollCells::MoveTo(double fromBeginning) {
  const double place = std::clamp(fromBeginning, 0.0, Length() - m_extent);
  Q_EMIT moved(FromBeginning(place));
  Follow();
}

void ScrollCells::Follow() {
  // A list that is being taken away still shrinks; its rows know nothing around them any more.
  const auto* context = qmlContext(this);
  if (!isComponentComplete() || !context || !context->isValid()) return;
  const double begin = FromBeginning(m_position) - m_activePadding;
  const double end = begin + m_extent + 2 * m_activePadding;
  const int first = m_extent > 0 ? m_places.RowAt(begin) : 0;
  int last = first;
  while (m_extent > 0 && last < m_places.Count() && m_places.Start(last) < end) ++last;  // one beyond the last

  while (!m_cells.empty() && (m_first < first || m_first >= last)) {
    m_spare.push_back(m_cells.front());
    m_cells.pop_front();
    ++m_first;
  }
  while (!m_cells.empty() && m_first + int(m_cells.size()) > last) {
    m_spare.push_back(m_cells.back());
    m_cells.pop_back();
  }
  if (m_cells.empty()) m_first = first;
  for (; m_first > first; --m_first)
    if (auto* cell = MakeCell(m_first - 1))
      m_cells.push_front(cell);
    else
      return;
  while (m_first + int(m_cells.size()) < last)
    if (auto* cell = MakeCell(m_first + int(m_cells.size())))
      m_cells.push_back(cell);
    else
      return;
  for (auto* cell : m_spare) cell->setVisible(false);
}

QQuickItem* ScrollCells::MakeCell(int row) {
  if (!m_spare.empty()) {
    auto* cell = m_spare.back();
    m_spare.pop_back();
    Bind(cell, row);
    return cell;
  }
  if (!m_delegate) return nullptr;
  QObject* made = m_delegate->createWithInitialProperties({{"row", row}, {"cell", m_rows->Value(row)}},
                                                          m_delegate->creationContext());
  auto* cell = qobject_cast<QQuickItem*>(made);
  if (!cell) {
    engine::ReportFault("ScrollList", m_delegate->errorString().toStdString());
    delete made;
    return nullptr;
  }
  cell->setParent(this);
  cell->setParentItem(this);
  Place(*cell, row);
  return cell;
}

void ScrollCells::Bind(QQuickItem* cell, int row) {
  cell->setProperty("row", row);
  cell->setProperty("cell", m_rows->Value(row));
  Place(*cell, row);
  cell->setVisible(true);
}

void ScrollCells::Place(QQuickItem& cell, int row) {
  const double size = m_places.Size(row);
  const double start = m_isReversed ? Length() - m_places.Start(row) - size : m_places.Start(row);
  if (m_isHorizontal) {
    cell.setPosition({start, 0});
    cell.setSize({size, height()});
  } else {
    cell.setPosition({0, start});
    cell.setSize({width(), size});
  }
}

}  // namespace shell
