#pragma once
#include <QtCore/QVariant>

#include "bingo/bingo_service.h"
#include "engine/component.h"
#include "tables/popups/after_shop.h"

namespace bingo {

// Cards for the next match: in packs, free ones, by one's own choice, or ordered for many matches.
class CardShopController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList packs MEMBER m_packs NOTIFY changed)  // OnOffer, four at most
  Q_PROPERTY(int best MEMBER m_best NOTIFY changed)             // the pack to touch next; -1: none
  Q_PROPERTY(int buying MEMBER m_buying NOTIFY changed)         // the pack that waits for its answer; -1: none
  Q_PROPERTY(int bought MEMBER m_bought NOTIFY changed)
  Q_PROPERTY(int most MEMBER m_most NOTIFY changed)
  Q_PROPERTY(int freeCards MEMBER m_freeCards NOTIFY changed)  // how many can be played now
  Q_PROPERTY(bool takesFree MEMBER m_takesFree NOTIFY changed)

 public:
  using Component::Component;

  // Which packs to show, the smallest first: one card, four, and the most that can still be had.
  static std::vector<Shop::Pack> Shown(std::vector<Shop::Pack> packs);

 Q_SIGNALS:
  void cardsBought(int from);  // the place of their pack; the one after the last: free cards

 private:
  struct OnOffer {
    int amount = 0;
    int64_t total = 0;
    bool isAvailable = false, isMost = false;
    FIELDS(amount, total, isAvailable, isMost)
  };
  static constexpr size_t Places = 4;

  void Awake() override;
  void Show();
  void Buy(int index);
  void PlayFreeCards();

  tables::AfterShop m_afterShop;
  std::vector<Shop::Pack> m_shown;
  int m_touched = -1;  // where the player has bought last, until the cards are counted
  QVariantList m_packs;
  int m_best = -1, m_buying = -1, m_bought = 0, m_most = 0, m_freeCards = 0;
  bool m_takesFree = false, m_hasOrder = false;
};

}  // namespace bingo
