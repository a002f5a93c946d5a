#pragma once
#include <QtCore/QVariant>

#include "engine/component.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "social/friends/activity_list.h"

namespace social {

// The friends' activity: a sheet that the friends button opens over the lobby and any game. It shows what
// PresenceSession knows, and hands on what the player wants.
class FriendsActivityController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShowing MEMBER m_isShowing NOTIFY changed)
  Q_PROPERTY(bool isStanding MEMBER m_isStanding)      // beside the game from the start, and no sheet
  Q_PROPERTY(qreal tail MEMBER m_tail NOTIFY changed)  // the middle of the friends button; below 0: it is not there
  Q_PROPERTY(Page page MEMBER m_page NOTIFY changed)
  Q_PROPERTY(shell::ScrollRows* rows READ Rows CONSTANT)
  Q_PROPERTY(QString filter READ Filter NOTIFY changed)
  Q_PROPERTY(bool isAlone MEMBER m_isAlone NOTIFY changed)        // there is nobody to list
  Q_PROPERTY(bool isNotFound MEMBER m_isNotFound NOTIFY changed)  // nobody has the name in the filter
  // To ask for friendship.
  Q_PROPERTY(QString wanted MEMBER m_wanted NOTIFY changed)  // the name in the field
  Q_PROPERTY(bool isAsking MEMBER m_isAsking NOTIFY changed)
  Q_PROPERTY(QVariantList met MEMBER m_met NOTIFY changed)            // id, name, avatar, game, when
  Q_PROPERTY(QVariantList facebook MEMBER m_facebook NOTIFY changed)  // id, name, avatar
  // The settings.
  Q_PROPERTY(bool isInvisible MEMBER m_isInvisible NOTIFY changed)
  Q_PROPERTY(bool showsBubbles MEMBER m_showsBubbles NOTIFY changed)
  Q_PROPERTY(bool showsNotifications MEMBER m_showsNotifications NOTIFY changed)

 public:
  enum class Page { Friends, AddFriend, Settings };
  Q_ENUM(Page)

  using Component::Component;

 private:
  using Row = FriendsActivityComponentModel;
  class List : public shell::ReuseScroller::BaseController<Row> {
    QVariant UpdateContent(const Row& row) override;
    double GetCellSize(int row) override;

   public:
    using BaseController::BaseController;
    std::string FirstToJoin;  // of those who sit at a table
  };

  shell::ScrollRows* Rows() { return &m_rows; }
  QString Filter() const { return QString::fromStdString(m_view.filterName); }
  void Awake() override;
  void Start() override;
  void Destroyed() override;
  void ListenToList();
  void ListenToPages();
  void ListenToSettings();

  void Toggle();
  engine::Routine AskGuest();
  void Show(bool isShown);
  void Hang();
  engine::Routine HangAgain();
  void ShowPage(Page page);
  void Refresh();
  void RefreshSuggestions();
  void Answer(const Row& row, bool isYes);
  void Ask(const std::string& name, const std::string& userId = {});

  List m_rows{&Row::Name};
  shell::Listed<friends::Person> m_peopleMet{&friends::Person::UserId}, m_facebookFriends{&friends::Person::UserId};
  FriendsActivityView m_view;
  bool m_isOld = false;  // more has happened than is shown
  bool m_isStanding = false, m_isShowing = false, m_isAlone = false, m_isNotFound = false, m_isAsking = false,
       m_wasGuestAsked = false;
  bool m_isInvisible = false, m_showsBubbles = true, m_showsNotifications = true;
  qreal m_tail = -1;
  Page m_page = Page::Friends;
  QString m_wanted;
  QVariantList m_met, m_facebook;
};

}  // namespace social
