#pragma once
#include <optional>
#include <set>

#include "engine/latest.h"
#include "friends/friends_service.h"
#include "shell/module_controller.h"
#include "shell/toolkit/list/scroll_rows.h"

namespace social {

// One user in a list.
struct FriendsItemModel {
  std::string UserId, Username, PictureUrl;
};

// The portal's friends screen: friends with their requests, friends from Facebook, and those who are kept away. Each
// change goes to the backend at once, and the lists follow its answer.
class FriendsDirector : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(FriendsTab tab MEMBER m_tab NOTIFY changed)
  Q_PROPERTY(bool hasFacebook MEMBER m_hasFacebook NOTIFY changed)
  Q_PROPERTY(bool isReading MEMBER m_isReading NOTIFY changed)
  Q_PROPERTY(shell::ScrollRows* rows READ Rows CONSTANT)
  Q_PROPERTY(bool isFiltered MEMBER m_isFiltered NOTIFY changed)  // only some names are wanted
  Q_PROPERTY(bool isAdding MEMBER m_isAdding NOTIFY changed)      // the name of a new friend is asked for
  Q_PROPERTY(QString newName MEMBER m_newName NOTIFY changed)
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

 public:
  enum class FriendsTab { FriendsAndRequests = 0, FaceBookFriends = 1, Blacklist = 2 };
  Q_ENUM(FriendsTab)
  enum class RowKind { Header, Friend, Request, SentRequest, FacebookFriend, Blocked };
  Q_ENUM(RowKind)

  using ModuleController::ModuleController;

 private:
  using Users = std::vector<FriendsItemModel>;
  struct FriendsModel {
    Users FriendsList, RequestsList, SentRequestsList, BlacklistList, FacebookList;
  };
  struct Row {
    RowKind kind = RowKind::Header;
    std::string id = {}, name = {}, avatar = {};
    std::string title = {};  // of a header: a text key
    int count = 0;
    bool isBusy = false;                    // the portal has not answered what the player has done with them
    std::string presence = {}, where = {};  // of a friend: "on", "playing" or "", and the game
    FIELDS(kind, id, name, avatar, title, count, isBusy, presence, where)
  };
  class List : public shell::ReuseScroller::BaseController<Row> {
    using BaseController::BaseController;
    double GetCellSize(int row) override;
  };

  shell::ScrollRows* Rows() { return &m_rows; }
  void Awake() override;
  void Destroyed() override;
  void ListenToPortal();
  void ListenToRows();
  void ListenToAddFriend();
  void RefreshData(FriendsTab tab);
  engine::Routine Read(bool isAgain = false);
  void ShowRows();
  void AddFriendRequest();
  // What a success moves a user from and to, and what the player is told.
  template <class Response>
  engine::Reply<Response> Changing(const FriendsItemModel& user, const char* done, const char* failed,
                                   Users FriendsModel::*from, Users FriendsModel::*to = nullptr);

  FriendsModel m_data;
  List m_rows{[](const Row& row) { return std::to_string(int(row.kind)) + ":" + row.id; }};
  std::set<std::string> m_busy;
  std::string m_filterUsername;
  engine::Latest m_reading;
  FriendsTab m_tab = FriendsTab::FriendsAndRequests;
  bool m_hasFacebook = false, m_isFiltered = false, m_isReading = true, m_isAdding = false, m_isSending = false;
  QString m_newName;
};

}  // namespace social
