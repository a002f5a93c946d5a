#pragma once

#include <QtCore/QCollator>
#include <string>
#include <vector>

#include "core/described.h"
#include "shell/module_controller.h"
#include "shell/toolkit/list/listed.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "tables/popups/after_shop.h"

namespace bingo {

// People to tick: for a gift of cards, for a question for some, or one of them for a thing out of the album.
class ChoosePeopleController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int purpose MEMBER m_purpose NOTIFY changed)
  Q_PROPERTY(shell::ScrollRows* people READ People CONSTANT)  // two in each row: id, name, url, isTicked
  Q_PROPERTY(int ticked MEMBER m_ticked NOTIFY changed)
  Q_PROPERTY(bool hasAll MEMBER m_hasAll NOTIFY changed)
  Q_PROPERTY(bool hasFriends MEMBER m_hasFriends NOTIFY changed)  // exactly those
  Q_PROPERTY(int friends MEMBER m_friends NOTIFY changed)         // how many there are
  Q_PROPERTY(int cards MEMBER m_cards NOTIFY changed)             // for each
  Q_PROPERTY(int most MEMBER m_most CONSTANT)
  Q_PROPERTY(qlonglong total MEMBER m_total NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)  // of the thing: its address

 public:
  enum Purpose { GiveCards, AskForCards, GiveThing };
  Q_ENUM(Purpose)
  struct Arguments {
    Purpose For = GiveCards;
    std::string Chosen = {};
    int Thing = 0;
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& arguments) { m_given = arguments; }

 private:
  struct Person {
    std::string id, name, url;
    bool isTicked = false, isFriend = false;
    QCollatorSortKey place;  // by name
    FIELDS(id, name, url, isTicked, isFriend)
  };
  shell::ScrollRows* People() { return &m_people; }
  void Awake() override;
  void Gather();
  void Show();
  void Tick(const std::function<bool(const Person&)>& isTicked);
  void Finish();

  Arguments m_given;
  shell::Listed<Person> m_all{&Person::id};
  tables::AfterShop m_afterShop;
  shell::ScrollRows m_people;
  QString m_picture;
  int m_purpose = 0, m_ticked = 0, m_friends = 0, m_cards = 1, m_most = 24;
  qlonglong m_total = 0, m_price = 0;
  bool m_hasAll = false, m_hasFriends = false;
};

}  // namespace bingo
