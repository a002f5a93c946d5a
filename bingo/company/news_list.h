#pragma once
#include <string>
#include <vector>

#include "rules/bingo_company_messages.h"

namespace bingo {

// What has happened to the player, the newest first.
struct NewsList {
  using Hears = rules::bingo::Messages<rules::bingo::UserLoginProfile, rules::bingo::ListOfNotifications,
                                       rules::bingo::NewNotification, rules::bingo::GiftCardsSuccess,
                                       rules::bingo::GiftCardsRejected>;
  static constexpr size_t MAX_NOTIFICATIONS_TO_SHOW = 30;

  std::vector<rules::bingo::NotificationModel> All;
  FIELDS(All)
  std::string Thanking;  // the news whose answer is on its way

  // Badges have a banner, and gifts from nobody are the house's own affair.
  static bool IsListed(const rules::bingo::NotificationModel& news);
  // Whom they are about: of a gift its giver.
  static const std::string& UserOf(const rules::bingo::NotificationModel& news);
  // What a prize report tells of, the most first: a text key and its chips.
  struct Prize {
    std::string name;
    int64_t chips = 0;
    FIELDS(name, chips)
  };
  static std::vector<Prize> PrizesOf(const rules::bingo::NotificationModel& news);
  static int64_t ChipsOf(const rules::bingo::NotificationModel& news);
  std::vector<rules::bingo::NotificationModel> Listed() const;
  int Unread() const;
  // All that the player has seen now: their ids.
  std::vector<std::string> Read();
  void Read(const std::vector<std::string>& ids);
  // The newest one, if it is this giver's: the player has seen the gift itself. Empty if there is nothing to read.
  std::string ReadGiftOf(const std::string& giver);
  // It is answered as soon as the wish is out; a failure takes that back.
  void Answer(const std::string& id);

  void Take(const rules::bingo::UserLoginProfile&) { *this = {}; }
  void Take(const rules::bingo::ListOfNotifications& told) { All = told.notificationList; }
  void Take(const rules::bingo::NewNotification& told);
  void Take(const rules::bingo::GiftCardsSuccess& told);
  void Take(const rules::bingo::GiftCardsRejected&) { Finish(false); }

 private:
  rules::bingo::NotificationModel* Find(const std::string& id);
  void Finish(bool isDelivered);
};

}  // namespace bingo
