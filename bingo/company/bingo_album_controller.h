#pragma once
#include <QtCore/QVariant>

#include "engine/latest.h"
#include "shell/module_controller.h"
#include "tables/popups/after_shop.h"

namespace bingo {

// The albums: the player buys what is missing, gives away what they have twice, and trades a full one for chips.
class BingoAlbumController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList albums MEMBER m_albums NOTIFY changed)  // id, picture, count, of, isFull
  Q_PROPERTY(int current MEMBER m_current NOTIFY changed)
  Q_PROPERTY(QVariantList things MEMBER m_things NOTIFY changed)  // id, picture, count, price, canBuy
  Q_PROPERTY(qlonglong reward MEMBER m_reward NOTIFY changed)
  Q_PROPERTY(bool isFull MEMBER m_isFull NOTIFY changed)
  Q_PROPERTY(int buying MEMBER m_buying NOTIFY changed)  // the thing; 0: none
  Q_PROPERTY(bool isTrading MEMBER m_isTrading NOTIFY changed)
  Q_PROPERTY(bool canGive MEMBER m_canGive NOTIFY changed)  // somebody is here

 public:
  struct Arguments {
    int Thing = 0;  // whose album lies open; 0: the first
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& arguments) { m_given = arguments; }

 private:
  void Awake() override;
  void Show();
  void Turn(int album);
  void Buy(int index);
  engine::Routine RestButton();
  void Give(int index);
  void Trade();
  int ThingAt(int index) const;
  void Track(const char* event, const char* name = nullptr, int value = 0);

  Arguments m_given;
  tables::AfterShop m_afterShop;
  engine::Latest m_restingButton;
  QVariantList m_albums, m_things;
  int m_current = 0, m_buying = 0;
  qlonglong m_reward = 0;
  bool m_isFull = false, m_isTrading = false, m_canGive = false;
};

}  // namespace bingo
