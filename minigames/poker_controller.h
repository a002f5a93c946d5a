#pragma once
#include <QtCore/QVariantList>

#include "minigames/minigame_controller.h"
#include "tables/pieces/draw_hand.h"
#include "tables/service/twice.h"

namespace minigames {

// Three hands, whose cards turn slowly.
struct MiniPoker : tables::DrawPoker {
  using DrawPoker::DrawPoker;
  bool operator==(const MiniPoker&) const = default;
  double Motion(const DealtEvent&) const { return 0.9; }
  double Motion(const DrawnEvent&) const { return 2.1; }
};

// Mini poker: three hands for one stake. What is held in mine is held in all.
class MinigamePokerController : public MinigameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList hands MEMBER m_looks NOTIFY changed)  // a HandLook each, mine first
  Q_PROPERTY(bool isDealt MEMBER m_isDealt NOTIFY changed)      // the button exchanges; otherwise it deals
  Q_PROPERTY(bool isTurning READ IsTurning NOTIFY changed)
  Q_PROPERTY(bool mayAct MEMBER m_mayAct NOTIFY changed)
  Q_PROPERTY(int toExchange READ ToExchange NOTIFY changed)

 public:
  explicit MinigamePokerController(QObject* parent = nullptr);
  ~MinigamePokerController() override { EndLife(); }

  const MiniPoker& Now() const { return m_game.Now(); }

 private:
  bool IsTurning() const { return m_hand.IsTurning; }
  int ToExchange() const { return m_hand.ToExchange(); }

  void Awake() override;
  void Reset(const Any& match) override;
  void Hear(const Any& event) override;
  void Shows() override;
  bool IsInRound() const override { return m_isDealt || IsTurning(); }
  bool MayChangeStake() const override { return m_mayAct && !m_isDealt; }

  void Toggle(size_t card);
  void Deal();
  void Exchange();
  template <class Method>
  void Ask(typename Method::Request request);
  void Rest();
  engine::Routine PlayFlips(int cards);

  tables::Twice<MiniPoker> m_game;
  tables::DrawHand m_hand;

  QVariantList m_looks;
  bool m_isDealt = false, m_mayAct = false;
};

}  // namespace minigames
