#pragma once
#include <QtCore/QAbstractListModel>
#include <cstdint>
#include <string>
#include <vector>

#include "tables/pieces/places.h"

namespace tables {

// Where a card or tile lies and what it shows. The state tells this; the place on the screen is a function of it.
struct Spot {
  uint32_t Face = 0;  // the game's number for it; 0 lies face down
  int Pile = 0;       // the game's own numbers: the deck, the hand of seat 0, …
  int Index = 0, Of = 0;
  bool operator==(const Spot&) const = default;
};

// How a piece looks where it lies.
struct Look {
  std::string Picture;  // "9-heart", "2-5"; empty lies face down
  Place At;
  bool IsLit = false, IsDimmed = false;
  bool IsTouchable = false;
  std::string Ribbon;  // "blue": joins the cards that would make a meld
  double Seconds = 0;  // how long it takes there; 0: as all do
  double Delay = 0;    // before it sets out: cards are dealt one by one
  bool operator==(const Look&) const = default;
};

// The cards on a table, one item for each, which stays the same card as it moves: PieceLayer.qml shows them.
//
//   m_pieces.Show(spots, Deck, [&](const Spot& spot) { return Look{…}; });
//
// What lies face down has no name, so that the items are found again by where they lay.
class Pieces : public QAbstractListModel {
  Q_OBJECT

 public:
  using QAbstractListModel::QAbstractListModel;

  template <class LookOf>
  void Show(const std::vector<Spot>& spots, int deck, LookOf lookOf) {
    Follow(spots, deck);
    std::vector<Look> looks;
    for (const Spot& spot : m_spots) looks.push_back(lookOf(spot));
    SetLooks(std::move(looks));
  }
  // By item.
  const std::vector<Spot>& Spots() const { return m_spots; }

  int rowCount(const QModelIndex& = {}) const override { return int(m_looks.size()); }
  QVariant data(const QModelIndex& index, int role) const override;
  QHash<int, QByteArray> roleNames() const override;

 private:
  // Each spot takes the item with its face; else one that lay face down in the pile that the card came from, or any.
  void Follow(const std::vector<Spot>& wanted, int deck);
  void SetLooks(std::vector<Look> looks);

  std::vector<Spot> m_spots;
  std::vector<Look> m_looks;
};

}  // namespace tables
