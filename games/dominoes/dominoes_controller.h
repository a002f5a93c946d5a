#pragma once
#include <QtCore/QVariantList>

#include "dominoes/chain.h"
#include "dominoes/rack.h"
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
  Q_PROPERTY(QVariantMap rack MEMBER m_base NOTIFY changed)  // x of its middle, width, hasMoreLeft, hasMoreRight
  Q_PROPERTY(bool hasTable MEMBER m_hasTable NOTIFY changed)
  Q_PROPERTY(QVariantList fits MEMBER m_fits NOTIFY changed)    // where a tile may go: x, y, angle, width, isNear
  Q_PROPERTY(QVariantList stock MEMBER m_stock NOTIFY changed)  // a place for each tile: position, x, y, isThere
  Q_PROPERTY(int stockLeft MEMBER m_stockLeft NOTIFY changed)
  Q_PROPERTY(bool mustTake MEMBER m_mustTake NOTIFY changed)  // nothing fits,
  Q_PROPERTY(bool mayTake MEMBER m_mayTake NOTIFY changed)    // and no other take is under way
  Q_PROPERTY(bool isStockOpen MEMBER m_isStockOpen NOTIFY changed)

 public:
  explicit DominoesController(QObject* parent = nullptr) : MatchOf(parent) {}
  tables::Pieces* Tiles() { return &m_tiles; }
  Q_INVOKABLE void take(int position);
  Q_INVOKABLE void playAt(int fit);
  Q_INVOKABLE void scroll(int by);

 private:
  enum Pile { Stock = 0, OnTable = 1, HandOfFirstSeat = 10 };
  using Tile = rules::dominoes::Tile;

  void Awake() override;
  void Shows() override;
  // A short outage costs nobody the move.
  net::Retry Tries(const net::Retry&) const override { return {net::Retry::Growing().Pauses}; }
  void Hear(const tables::Any& event);
  engine::Routine HearLanding(std::string sound);

  void Touch(const Tile& tile);
  void Drag(const Tile& tile, QPointF at);
  void Drop(const Tile& tile, QPointF at);
  void Play(const Laying& move, bool isDropped = false);

  void ShowHand();
  void ShowStock();
  void ShowTiles();
  void ShowFits();
  void Advise();
  bool IsForTwo() const { return Shown().Mode == rules::dominoes::Mode::OneVsOne; }
  // The tile with which the chain began: no snapshot tells it, so it is remembered, also by the next start of the app.
  size_t BeginningOf(const rules::dominoes::Tiles& chain);
  tables::Place PlaceOf(const Laying& move) const;
  // The end of the chain over which somebody holds this tile.
  std::optional<Laying> MoveAt(const Tile& tile, QPointF at) const;
  tables::Look LookOf(const tables::Spot& spot) const;
  tables::Look LookInHand(int index) const;
  tables::Place PlaceInStock(int position) const;

  tables::Pieces m_tiles;
  Rack m_rack;
  Chain m_chain;
  std::optional<Tile> m_began, m_chosen, m_dragged;
  std::optional<Laying> m_near, m_sent;  // where the dragged tile would lie; the move that the portal was asked for
  std::vector<Laying> m_offered;         // by number in m_fits
  std::vector<int> m_places;             // in the stock, by position
  std::string m_advice;
  QVariantMap m_base;
  QVariantList m_fits, m_stock;
  int m_stockLeft = 0;
  bool m_hasTable = false, m_mustTake = false, m_mayTake = false, m_isStockOpen = false, m_wasMyTurn = false,
       m_isDropped = false;
};

}  // namespace dominoes
