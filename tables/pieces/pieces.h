#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QAbstractListModel>
#include <QtCore/QPointF>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "tables/pieces/places.h"

namespace tables {

// Where a card or tile lies and what it shows. The state tells this; the place on the screen is a function of it.
struct Spot {
  uint32_t Face = 0;  // the game's number for it; 0 lies face down
  int Pile = 0;       // the game's own numbers: the deck, the hand of seat 0, …
  int Index = 0, Of = 0;
  int From = -1;   // the pile that it comes from, where faces don't tell: a rival lays one of theirs
  int Comes = -1;  // for the game to read: the how-manieth of those that come to its pile just now
  bool operator==(const Spot&) const = default;
};

// How a piece looks where it lies.
struct Look {
  std::string Picture;  // "9-heart", "2-5"; without one it lies face down
  Place At;
  bool IsLit = false, IsDimmed = false;
  bool IsTouchable = false;  // a tap chooses it, a drag takes it along
  bool IsGone = false;       // not seen any more once it is there: in the deck, in a rival's hand
  std::string Ribbon;        // "blue": joins the cards that would make a meld
  double Seconds = 0.26;     // on its way
  double Delay = 0;          // before it sets out: cards are dealt one by one
  bool operator==(const Look&) const = default;
};

// The cards on a table, an item for each, which stays the same card wherever it goes. PieceLayer.qml shows them.
//
//   m_pieces.Show(spots, Deck, IsFresh(), [&](const Spot& spot) { return Look{…}; });
class Pieces : public QAbstractListModel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("A table's controller has them")
  // After a snapshot everything is at once where it belongs.
  Q_PROPERTY(bool isStill MEMBER m_isStill NOTIFY stillChanged)

 public:
  using QAbstractListModel::QAbstractListModel;

  // What the player does with them, by item. A drop tells where the finger was; what nobody moves then returns.
  std::function<void(int item)> Touched;
  std::function<void(int item, QPointF at)> Dragged, Dropped;
  // A drag begins, and may choose what comes along. False: it stays where it lies.
  std::function<bool(int item)> Picked;

  // Each spot takes the item with its face; else one that lay face down in the pile that the card came from, or any.
  // Items that nobody names lie in the deck.
  template <class LookOf>
  void Show(const std::vector<Spot>& spots, int deck, bool isStill, LookOf lookOf) {
    Follow(spots, deck);
    std::vector<Look> looks;
    for (const Spot& spot : m_spots) looks.push_back(lookOf(spot));
    SetLooks(std::move(looks), isStill);
  }
  const std::vector<Spot>& Spots() const { return m_spots; }  // by item
  const std::vector<Look>& Looks() const { return m_looks; }
  QPointF Finger() const { return m_finger; }  // where the last touch was
  // It was the second half of a double one, which would take the first one back, or mean what has moved there since.
  bool IsDouble() const { return m_isDouble; }

  // For PieceLayer.qml.
  Q_INVOKABLE void touch(int item, QPointF at = {});
  Q_INVOKABLE QList<int> pick(int item);  // with it all that are chosen, if it is one of them
  Q_INVOKABLE void drag(int item, QPointF at);
  Q_INVOKABLE void drop(int item, QPointF at);

  int rowCount(const QModelIndex& = {}) const override { return int(m_looks.size()); }
  QVariant data(const QModelIndex& index, int role) const override;
  QHash<int, QByteArray> roleNames() const override;

 Q_SIGNALS:
  void stillChanged();

 private:
  void Follow(const std::vector<Spot>& wanted, int deck);
  void SetLooks(std::vector<Look> looks, bool isStill);

  std::vector<Spot> m_spots;
  std::vector<Look> m_looks;
  QPointF m_finger;
  double m_touchedAt = -1;
  bool m_isStill = true, m_isDouble = false;
};

}  // namespace tables
