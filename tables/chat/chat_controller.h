#pragma once
#include <QtCore/QVariantList>
#include <deque>
#include <map>

#include "engine/component.h"
#include "engine/latest.h"
#include "shell/toolkit/list/listed.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "tables/chat/chat_place.h"

namespace tables {

enum class ChatShowState { Hidden = 0, Transitioning = 1, Showing = 2 };

// Somebody to talk to alone, in the list of those at the table.
struct UserChatModel {
  std::string userName, avatarUrl;
  std::string lastMessage;  // empty if there is none yet
  std::string userID;
  int pendingMessages = 0;
  FIELDS(userName, avatarUrl, lastMessage, userID, pendingMessages)
};

// The chat's drawer at the right edge. ChatPlace says which tabs it has; ChatScene shows them.
class ChatController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isOut MEMBER m_isOut NOTIFY changed)        // and not on its way back
  Q_PROPERTY(bool isInRoom MEMBER m_isInRoom NOTIFY changed)  // where the drawer has a handle of its own
  Q_PROPERTY(bool isBeside MEMBER m_isBeside NOTIFY changed)  // the game goes on beside it
  Q_PROPERTY(bool givesWay MEMBER m_givesWay NOTIFY changed)  // a touch beside the drawer is one in the game
  Q_PROPERTY(QVariantList tabs MEMBER m_tabs NOTIFY changed)  // id, title, unread
  Q_PROPERTY(int tab MEMBER m_tab NOTIFY changed)
  Q_PROPERTY(int unread MEMBER m_unread NOTIFY changed)  // in all of them
  Q_PROPERTY(QString page MEMBER m_page NOTIFY changed)  // the tab shows the QML at this address instead of lines

  // Private talk: first whom to talk to, then the conversation.
  Q_PROPERTY(bool isChoosing MEMBER m_isChoosing NOTIFY changed)
  Q_PROPERTY(bool hasPrivateChats MEMBER m_hasPrivateChats NOTIFY changed)
  Q_PROPERTY(QString partner MEMBER m_partnerName NOTIFY changed)
  Q_PROPERTY(QString partnerId MEMBER m_partnerId NOTIFY changed)
  Q_PROPERTY(QString partnerAvatar MEMBER m_partnerAvatar NOTIFY changed)
  Q_PROPERTY(bool isAsked MEMBER m_isAsked NOTIFY changed)    // whether to hear this partner at all
  Q_PROPERTY(bool canClose MEMBER m_canClose NOTIFY changed)  // the talk can be ended
  Q_PROPERTY(shell::ScrollRows* people READ People CONSTANT)

  Q_PROPERTY(QVariantList lines MEMBER m_lines NOTIFY linesChanged)  // see ChatLine.qml
  Q_PROPERTY(QVariantMap lastLine MEMBER m_lastLine NOTIFY linesChanged)
  Q_PROPERTY(QVariantMap bubble MEMBER m_bubble NOTIFY bubbleChanged)  // the same; empty if there is none

  Q_PROPERTY(bool isBanned MEMBER m_isBanned NOTIFY changed)
  Q_PROPERTY(QString draft MEMBER m_draft NOTIFY changed)  // each conversation has its own
  Q_PROPERTY(QVariantList emojis READ Emojis CONSTANT)     // name, letter
  Q_PROPERTY(bool isPicking MEMBER m_isPicking NOTIFY changed)

 public:
  using Component::Component;
  static constexpr double SlideSeconds = 0.25;

  ChatShowState ShowState() const { return m_showState; }
  // In a panel beside the game it stays where it is, whether the player sees the panel or has folded it away.
  void Stand(bool isSeen);
  // The back key means the drawer as long as that is out; false if it is not.
  static bool GoesIn();
  // The drawer covers a part of the game.
  bool IsOver() const { return m_isOut && !m_isStanding; }
  // Who sits at the table; "" goes back to the list.
  void OnPrivateUserChatClicked(const std::string& userId);

 Q_SIGNALS:
  void linesChanged();
  void bubbleChanged();

 private:
  shell::ScrollRows* People() { return &m_people; }
  static QVariantList Emojis();
  void Awake() override;
  void Start() override;
  void Destroyed() override;

  void TakeTabs();
  void TellState();
  void Listen(ChatFeed& feed);
  void SelectTab(int tab, bool isPressed);
  void Slide(bool isOut);
  void Raise();
  engine::Routine EndSlide(bool isOut);

  const ChatTab* Tab() const;
  // The conversation that the tab shows; none where it shows something else.
  std::optional<std::string> Open() const;
  void OnWanted(const std::string& tab, const std::string& partner);
  void EndTalk(bool isAllowed);
  void Refresh();
  void Count();
  void ShowPeople();
  void ShowLines();
  void Heard(const ChatFeed& feed, const std::string& who, const ChatMessageModel& line);
  engine::Routine ShowBubbles();
  void DropBubbles();

  void Write();
  void CheckBan();
  void CheckModerationBan();
  void SetBan(std::optional<int64_t> until);
  void UnsetBan();

  std::vector<ChatTab> m_chats;
  std::string m_chosen;   // the id of the tab that the player asked for; empty if they never did
  std::string m_partner;  // whom the player talks to alone
  std::map<std::pair<const ChatFeed*, std::string>, QString> m_drafts;  // what the player has begun to say, and to whom
  struct Ear : engine::Owner {};
  std::unique_ptr<Ear> m_ear;  // hears the feeds of now
  ChatShowState m_showState = ChatShowState::Hidden;
  engine::Latest m_sliding, m_bubbling;
  std::deque<QVariantMap> m_bubbles;

  bool m_isOut = false, m_isInRoom = false, m_isAtTable = false, m_isStanding = false, m_isChoosing = false,
       m_hasPrivateChats = true, m_isBanned = false, m_isPicking = false, m_isBeside = false, m_isAsked = false,
       m_canClose = false, m_givesWay = false;
  int m_tab = 0, m_unread = 0;
  QString m_page, m_partnerName, m_partnerId, m_partnerAvatar, m_draft;
  QVariantList m_tabs, m_lines;
  QVariantMap m_lastLine, m_bubble;
  // The lines from the newest up: as on the screen, each new one moves all others.
  shell::Listed<ChatMessageModel> m_touchable{[](const ChatMessageModel& line) {
    return line.Id.empty() ? std::to_string(line.When) + line.userId + line.News.key : line.Id;
  }};
  shell::ReuseScroller::BaseController<UserChatModel> m_people{&UserChatModel::userID};
};

}  // namespace tables
