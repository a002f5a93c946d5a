#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>
#include <QtCore/QPointF>
#include <QtCore/QVariant>
#include <functional>
#include <utility>
#include <vector>

#include "shell/for_qml.h"
#include "shell/toolkit/list/listed.h"

namespace shell {

// What a ScrollList shows: how many rows there are, and what each one says. It is asked only for rows that come into
// view. A screen's controller holds one and hands it to QML:
//   Q_PROPERTY(shell::ScrollRows* players READ Players CONSTANT)
//   m_players.SetRows(count, [this](int row) { return ForQml(m_found[row]); });
class ScrollRows : public QObject {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int count READ Count NOTIFY countChanged)
  // For rows that the QML itself knows.
  Q_PROPERTY(QVariantList items READ Items WRITE SetItems NOTIFY countChanged)

 public:
  using Bind = std::function<QVariant(int row)>;
  using SizeOf = std::function<double(int row)>;

  using QObject::QObject;

  // Shows these rows from the first on. Without `sizeOf` all are as long as the ScrollList says.
  void SetRows(int count, Bind bind, SizeOf sizeOf = {});
  // Shows what has changed and stays where the player has scrolled to.
  void UpdateRows(int count, Bind bind, SizeOf sizeOf = {});
  void UpdateRows() { Q_EMIT changed(false); }
  void ClearRows() { SetRows(0, {}); }

  // Scrolls so that this row comes first; nothing if there is no such row.
  void SetScrollPosition(int row);
  // x from 0, left, to 1; y from 1, the top, to 0.
  void ScrollToNormalizedPosition(QPointF position) { Q_EMIT scrolledTo(position); }

  int Count() const { return m_count; }
  const SizeOf& Sizes() const { return m_sizeOf; }
  QVariant Value(int row) const;

 Q_SIGNALS:
  void countChanged();
  void changed(bool isAnew);
  void scrolledToRow(int row);
  void scrolledTo(QPointF position);

 private:
  QVariantList Items() const { return m_items; }
  void SetItems(const QVariantList& items);
  void Take(int count, Bind bind, SizeOf sizeOf, bool isAnew);

  int m_count = 0;
  Bind m_bind;
  SizeOf m_sizeOf;
  QVariantList m_items;
};

namespace ReuseScroller {

// The rows of a list of records, by what each is known. A list whose rows differ in length says so in GetCellSize.
template <class T>
class BaseController : public ScrollRows, public Listed<T> {
 public:
  explicit BaseController(Listed<T>::KeyOf keyOf) : Listed<T>(std::move(keyOf)) {}

  // Whoever changes them calls ReloadData.
  std::vector<T>& CellData() { return this->Records(); }
  // Shows these records from the first on.
  void SetCellData(std::vector<T> cells) {
    CellData() = std::move(cells);
    ReloadData(true);
  }
  // Shows them anew: from the first on, or where the player has scrolled to.
  void ReloadData(bool isReset) {
    this->Follow();
    const auto bind = [this](int row) { return UpdateContent(CellData()[size_t(row)]); };
    const auto size = [this](int row) { return GetCellSize(row); };
    if (isReset)
      SetRows(int(CellData().size()), bind, size);
    else
      UpdateRows(int(CellData().size()), bind, size);
  }
  void ClearData() { SetCellData({}); }

 protected:
  // What the row's QML gets as `cell`.
  virtual QVariant UpdateContent(const T& record) { return QVariant::fromValue(ForQml(record)); }
  // 0: as long as the ScrollList says.
  virtual double GetCellSize(int) { return 0; }
};

}  // namespace ReuseScroller
}  // namespace shell
