#pragma once
#include <QtCore/QVariant>

#include "bingo/company/news_list.h"
#include "shell/module_controller.h"
#include "shell/toolkit/list/listed.h"

namespace bingo {

// What has happened to the player, and what they can do about it: say thanks, give a card, look at the album.
class BingoNewsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList news MEMBER m_news NOTIFY changed)  // see Row

 public:
  struct Arguments {};
  using ModuleController::ModuleController;
  void Given(const Arguments&) {}

 private:
  struct Row {
    std::string type, name, user;
    bool isNew = false, canAct = false, isThanks = false;
    int cards = 0;
    int64_t price = 0, chips = 0;
    std::string album, thing, picture, room, roomName;
    std::vector<NewsList::Prize> prizes;
    FIELDS(type, name, user, isNew, canAct, isThanks, cards, price, chips, album, thing, picture, room, roomName,
           prizes)
  };
  void Awake() override;
  void Destroyed() override;
  void Track(const char* event);
  void Show();
  void Act(const rules::bingo::NotificationModel& news);
  Row RowOf(const rules::bingo::NotificationModel& news) const;

  shell::Listed<rules::bingo::NotificationModel> m_listed{&rules::bingo::NotificationModel::notificationID};
  std::vector<std::string> m_new;  // until the screen closes
  QVariantList m_news;
};

}  // namespace bingo
