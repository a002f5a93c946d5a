#pragma once
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "engine/latest.h"
#include "friends/presence_session.h"

namespace social {

// What friends and strangers want of the player while their list is closed: it opens a bubble below the friends button,
// one at a time, and the button counts the others. Knows, too, how long an invitation to a seat and a friend's
// "invited" stand, whatever the player scrolls or closes meanwhile.
class FriendArrivals : public engine::Service {
 public:
  static constexpr const char* SHOW_BUBBLES_KEY = "SHOW_BUBBLES_KEY";
  static constexpr double InviteResetTime = 10, InGameInviteTimeout = 60;

  FriendArrivals();

  // The list is on the screen, and shows all that comes.
  void SetListIsShown(bool isShown);
  // A screen that lists those who ask for friendship is open.
  void SetRequestsAreShown(bool areShown) { m_areRequestsShown = areShown; }
  bool AreRequestsShown() const { return m_areRequestsShown; }
  bool ShowsBubbles() const { return m_showsBubbles; }
  // Whether the friends button counts what waits. Until the lobby opens anew.
  bool CountsNews() const { return m_countsNews; }
  void SetCountsNews(bool counts) { m_countsNews = counts; }

  struct Arrival {
    std::string UserId;
    bool IsRequest = false;  // for friendship; else an invitation to play
    auto operator<=>(const Arrival&) const = default;
  };
  bool Stands(const Arrival& arrival) const;
  // It waits in the list: the button counts it, once.
  void Count(const Arrival& arrival);
  // The seat that this friend had offered is taken, and the player may choose another: time to answer begins anew.
  void RenewInvitation(const std::string& friendId);
  // The player is on their way to this friend. If they don't arrive, the button counts the invitation that still waits.
  void Follow(const std::string& friendId) { m_following = AwaitEndOfWay(friendId); }
  // The bubble has closed: the next one may come.
  void BubbleClosed();
  QQuickItem* FriendsButton() const { return m_button; }  // null if there is none

  // Asks a friend into the player's game. They cannot be asked again for ten seconds.
  void Invite(const std::string& friendId);
  // "INVITE", "INVITED" or "DECLINED".
  const char* InviteTextFor(const std::string& friendId) const;
  bool CanInvite(const std::string& friendId) const { return !m_invited.contains(friendId); }
  void OnInvite(engine::Owner* owner, std::function<void()> action) { m_inviteChanged.Add(owner, std::move(action)); }

 private:
  void Arrived(const Arrival& arrival);
  void TellInvitation(const std::string& friendId) const;
  void ShowNext();
  bool IsFree() const;
  bool MayShow() const;
  // Friendship has time until the game is over.
  bool MayAsk() const { return !m_areRequestsShown && !m_isBarAway; }
  engine::Routine LookAgain();
  engine::Routine AwaitEndOfWay(std::string friendId);
  engine::Routine Expire(std::string friendId, std::string invitationId);
  // Whose answer it must be if the portal names nobody; empty if it can be several people's.
  std::string OnlyOneInvited() const;
  engine::Routine Rest(std::string friendId, bool hasDeclined);

  std::deque<Arrival> m_waiting;  // for their names to be known, or for the bubble
  std::set<Arrival> m_counted;
  std::set<std::string> m_seen;           // invitations that were told of; each new line or session brings them again
  std::map<std::string, bool> m_invited;  // and whether they have declined
  std::map<std::string, engine::Routine> m_rests;
  std::map<std::string, engine::Latest> m_ending;  // offers of a seat, by the friend
  bool m_isListShown = false, m_areRequestsShown = false, m_showsBubbles = true, m_countsNews = true;
  bool m_hasBubble = false, m_isBarAway = false;
  double m_nextBubble = 0;  // none before
  engine::Latest m_looking, m_following;
  engine::Signal<> m_inviteChanged;
  QPointer<QQuickItem> m_button;
};

}  // namespace social
