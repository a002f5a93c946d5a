#pragma once
#include <set>

#include "bingo/bingo_service.h"
#include "shell/module_controller.h"
#include "shell/toolkit/list/listed.h"
#include "tables/popups/after_shop.h"

namespace bingo {

// One's own choice among the cards on offer for the next match. Those that are bought already can't be chosen.
class CardChoiceController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString kind MEMBER m_kind NOTIFY changed)
  Q_PROPERTY(QVariantList cards MEMBER m_cards NOTIFY changed)         // OnOffer
  Q_PROPERTY(QVariantList chosen MEMBER m_shownChosen NOTIFY changed)  // for each card
  Q_PROPERTY(int count MEMBER m_count NOTIFY changed)
  Q_PROPERTY(int bought MEMBER m_bought NOTIFY changed)  // for the next match
  Q_PROPERTY(qlonglong price MEMBER m_price NOTIFY changed)
  Q_PROPERTY(bool isBuying MEMBER m_isBuying NOTIFY changed)
  Q_PROPERTY(bool isChanging MEMBER m_isChanging NOTIFY changed)
  Q_PROPERTY(bool isFull MEMBER m_isFull NOTIFY changed)  // no more cards for this match

 public:
  struct Arguments {};
  using ModuleController::ModuleController;
  void Given(const Arguments&) {}

 private:
  struct OnOffer {
    std::vector<int> numbers;
    bool isMine = false;
    FIELDS(numbers, isMine)
  };

  void Awake() override;
  void Show();
  void Choose(const rules::bingo::Card& card);
  void Buy();

  tables::AfterShop m_afterShop;
  shell::Listed<rules::bingo::Card> m_offer{[](const auto& card) { return std::to_string(card.id); }};
  std::set<int> m_chosen;  // ids
  QString m_kind;
  QVariantList m_cards, m_shownChosen;
  int m_count = 0, m_bought = 0;
  qlonglong m_price = 0;
  bool m_isBuying = false, m_isChanging = false, m_isFull = false;
};

}  // namespace bingo
