#pragma once
#include <string>

#include "shell/module_controller.h"

namespace bingo {

// Something for the player: cards or a thing for the album, from somebody, from the level, or the chips for a full
// album. What the house gives lies in a box until it is opened.
class BingoGiftController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int kind MEMBER m_kind NOTIFY changed)
  Q_PROPERTY(QString user MEMBER m_user NOTIFY changed)
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QString face MEMBER m_face NOTIFY changed)
  Q_PROPERTY(int cards MEMBER m_cards NOTIFY changed)
  Q_PROPERTY(qlonglong price MEMBER m_price NOTIFY changed)  // of a card; or the chips for an album
  Q_PROPERTY(int thing MEMBER m_thing NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(int level MEMBER m_level NOTIFY changed)
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
  Q_PROPERTY(bool isThanks MEMBER m_isThanks NOTIFY changed)
  Q_PROPERTY(bool canThank MEMBER m_canThank NOTIFY changed)
  Q_PROPERTY(bool isThankable MEMBER m_isThankable NOTIFY changed)  // they are still here
  Q_PROPERTY(bool hasAlbum MEMBER m_hasAlbum NOTIFY changed)        // where the thing belongs

 public:
  enum Kind { Gift, LevelGift, LevelUp, AlbumPrize };
  Q_ENUM(Kind)
  struct Arguments {
    std::string User = {}, Name = {};
    int Cards = 0;
    bool IsThanks = false;
    int Thing = 0;
    Kind Is = Gift;
    int Level = 0;
    int64_t Chips = 0;
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& arguments) { m_given = arguments; }

 private:
  void Awake() override;
  void ReadNews();
  void Look();
  void Thank();

  Arguments m_given;
  QString m_user, m_name, m_face, m_picture;
  int m_kind = 0, m_cards = 0, m_thing = 0, m_level = 0;
  qlonglong m_price = 0;
  bool m_isOpen = true, m_isThanks = false, m_canThank = false, m_isThankable = false, m_hasAlbum = false;
};

}  // namespace bingo
