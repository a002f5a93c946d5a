#pragma once
#include <QtCore/QPointer>
#include <QtQml/QQmlComponent>
#include <QtQuick/QQuickItem>
#include <deque>
#include <vector>

#include "shell/toolkit/list/row_places.h"
#include "shell/toolkit/list/scroll_rows.h"

namespace shell {

// The inside of a ScrollList: as many cells as cover the part in view. A cell that leaves it at one end is given the
// next row at the other, and nothing is made or destroyed while the player scrolls.
class ScrollCells : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(shell::ScrollRows* rows READ Rows WRITE SetRows NOTIFY measuresChanged)
  Q_PROPERTY(QQmlComponent* delegate MEMBER m_delegate NOTIFY measuresChanged)
  Q_PROPERTY(bool horizontal MEMBER m_isHorizontal NOTIFY measuresChanged)
  // Begins at the bottom and goes up, or at the right and goes left.
  Q_PROPERTY(bool reversed MEMBER m_isReversed NOTIFY measuresChanged)
  Q_PROPERTY(double cellSize MEMBER m_cellSize NOTIFY measuresChanged)
  Q_PROPERTY(double spacing MEMBER m_spacing NOTIFY measuresChanged)
  Q_PROPERTY(double padding MEMBER m_padding NOTIFY measuresChanged)  // ahead of the first row and after the last
  // How far beyond the part in view cells stay alive.
  Q_PROPERTY(double activePadding MEMBER m_activePadding NOTIFY measuresChanged)

  // The part in view: where it begins, from the left or the top, and how long it is.
  Q_PROPERTY(double position READ Position WRITE SetPosition NOTIFY positionChanged)
  Q_PROPERTY(double extent READ Extent WRITE SetExtent NOTIFY positionChanged)
  // What it takes to hold all rows; at least the part in view.
  Q_PROPERTY(double length READ Length NOTIFY lengthChanged)

 public:
  explicit ScrollCells(QQuickItem* parent = nullptr);

  ScrollRows* Rows() const { return m_rows; }
  void SetRows(ScrollRows* rows);
  double Position() const { return m_position; }
  void SetPosition(double position);
  double Extent() const { return m_extent; }
  void SetExtent(double extent);
  double Length() const { return std::max(m_places.Length(), m_extent); }

 Q_SIGNALS:
  void measuresChanged();
  void positionChanged();
  void lengthChanged();
  // The view shall move to this position.
  void moved(double position);

 protected:
  void componentComplete() override;
  void geometryChange(const QRectF& now, const QRectF& before) override;

 private:
  // From the list's own beginning, wherever that lies: its own inverse.
  double FromBeginning(double position) const { return m_isReversed ? Length() - m_extent - position : position; }
  void Measure();
  void Reload(bool isAnew);
  void MoveTo(double fromBeginning);
  void Follow();
  void Bind(QQuickItem* cell, int row);
  QQuickItem* MakeCell(int row);
  void Place(QQuickItem& cell, int row);

  QPointer<ScrollRows> m_rows;
  QQmlComponent* m_delegate = nullptr;
  bool m_isHorizontal = false, m_isReversed = false;
  double m_cellSize = 200, m_spacing = 20, m_padding = 0, m_activePadding = 0;
  double m_position = 0, m_extent = 0;

  RowPlaces m_places;
  int m_first = 0;                  // the row of the first cell
  std::deque<QQuickItem*> m_cells;  // one for each row in view
  std::vector<QQuickItem*> m_spare;
};

}  // namespace shell
