#pragma once
#include <QtCore/QVariantList>

#include "dominoes/chain.h"
#include "dominoes/state.h"
#include "quillongames/api/game/dominoes/dominoes.rpc.h"
#include "tables/frame/match_of.h"
#include "tables/pieces/pieces.h"

namespace dominoes {

// The table of dominoes: which tile the player has chosen, where it fits, and where each tile lies.
class DominoesController
    : public tables::MatchOf<State, rpc::Dominoes::SubmitRematchVote, rpc::Dominoes::ReadyForNextRound> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::Pieces* tiles READ Tiles CONSTANT)
  Q_PROPERTY(int handSize MEMBER m_handSize NOTIFY changed)
  Q_PROPERTY(bool hasTable MEMBER m_hasTable NOTIFY changed)
  Q_PROPERTY(QVariantList fits MEMBER m_fits NOTIFY changed)    // where the chosen tile may go: x, y, angle, width
  Q_PROPERTY(QVariantList stock MEMBER m_stock NOTIFY changed)  // the positions of the tiles that are left
  Q_PROPERTY(bool mayTake MEMBER m_mayTake NOTIFY changed)
  Q_PROPERTY(bool isStockOpen MEMBER m_isStockOpen NOTIFY changed)

 public:
  explicit DominoesController(QObject* parent = nullptr) : MatchOf(parent) {}
  tables::Pieces* Tiles() { return &m_tiles; }
  Q_INVOKABLE void take(int position);
  Q_INVOKABLE void playAt(int fit);

 private:
  enum Pile { Gone = 0, OnTable = 1, HandOfFirstSeat = 10 };

  void Awake() override;
  void Shows() override;
  void ShowTiles();
  tables::Look LookOf(const tables::Spot& spot) const;
  void Advise();
  // The moves of one tile of mine.
  std::vector<Laying> MovesWith(const rules::dominoes::Tile& tile) const;
  tables::Place PlaceOf(const Laying& move) const;
  void Play(const Laying& move);

  tables::Pieces m_tiles;
  std::optional<rules::dominoes::Tile> m_chosen;
  std::vector<rules::dominoes::Tile> m_hand;  // as it is sorted
  std::vector<tables::Place> m_chain;
  std::vector<Laying> m_offered;  // by number in m_fits
  QVariantList m_fits, m_stock;
  int m_handSize = 0;
  bool m_isSorted = false, m_hasTable = false, m_mayTake = false, m_isStockOpen = false;
};

}  // namespace dominoes
