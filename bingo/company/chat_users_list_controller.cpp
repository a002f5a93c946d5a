#include "bingo/company/chat_users_list_controller.h"

#include <algorithm>

#include "bingo/company/bingo_company.h"
#include "bingo/company/choose_people_controller.h"
#include "bingo/names.h"
#include "core/navigation.h"
#include "friends/presence_session.h"
#include "profile/profile_utils.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "shell/toolkit/player/player_name.h"
#include "social/friends/friendship_answers.h"
#include "tables/chat/chat_place.h"
#include "tables/popups/loss.h"

namespace bingo {

using rules::bingo::Friend;
using shell::operator""_text;

void ChatUsersListController::Awake() {
  OnSelect("BTN_Player", m_shown, [this](const UsersListRow& one) { Choose(one); });
  OnSelect("BTN_SortPlayers", [this](int order) {
    m_isReversed = order == m_order && !m_isReversed;
    m_order = order;
    Show();
  });
  const auto user = [this] { return Get<BingoCompany>().Users.Find(m_open.toStdString()); };
  On("BTN_ShowProfile", [this, user] {
    if (const auto* who = user())
      Get<core::UiBus>().Send(shell::OnOpenUserProfileRequest{who->userID, shell::PlayerName(who->nickname), "CHAT"});
  });
  On("BTN_AddFriend", [this] { Befriend(); });
  On("BTN_BlackList", [this] { Dislike(); });
  On("BTN_Like", [this] { Vote(true); });
  On("BTN_Dislike", [this] { Vote(false); });
  On("BTN_PrivateChat", [this, user] {
    const auto* who = user();
    if (!who) return;
    auto& place = Get<tables::ChatPlace>();
    if (Get<BingoCompany>().Feed()->BeginTalk(*who))
      place.Open(tables::SocialPanelChatTabIds::PRIVATE_CHAT, who->userID);
    else
      place.Open(tables::SocialPanelChatTabIds::ROOM_CHAT);  // where it stands why not
  });
  On("BTN_SendCards", [this] {
    Get<core::INavigationService>().Open<ChoosePeopleController>(
        {.For = ChoosePeopleController::GiveCards, .Chosen = m_open.toStdString()});
  });
  Get<core::UiBus>().On<friends::OnFriendsChanged>(this, [this](const auto&) { LearnFriends(); });
  auto& bus = Get<BingoBus>();
  bus.On<rules::bingo::ConnectedUsers>(this, [this](const auto&) { Show(); });
  bus.On<rules::bingo::Friends>(this, [this](const auto&) { Show(); });
  bus.On<rules::bingo::AddBlackListResponse>(this, [this](const auto&) { Show(); });
  bus.On<rules::bingo::RemoveFriendResponse>(this, [this](const auto&) { Show(); });
  const auto showSoon = [this](const auto&) { ShowSoon(); };
  bus.On<rules::bingo::ConnectedUser>(this, showSoon);
  bus.On<rules::bingo::DisconnectedUser>(this, showSoon);
  bus.On<rules::bingo::OpponentsUpdated>(this, showSoon);
  bus.On<rules::bingo::MoneyUpdate>(this, showSoon);
  bus.On<rules::bingo::Started>(this, showSoon);
  bus.On<rules::bingo::Ended>(this, showSoon);
  Show();
}

// People come and go all the time, and nobody can touch a row that moves.
void ChatUsersListController::ShowSoon() {
  if (!m_waiting.IsRunning()) m_waiting = ShowLater();
}

engine::Routine ChatUsersListController::ShowLater() {
  co_await engine::Seconds(CHAT_UPDATE_TIMER);
  Show();
}

void ChatUsersListController::Show() {
  const auto& client = Get<BingoService>().Client;
  const auto& account = client.Account();
  const auto isIn = [this](const std::vector<Friend>& list) {
    return std::ranges::count(list, m_open.toStdString(), &Friend::UserID) > 0;
  };
  const auto& match = client.Match();
  const auto playing = match.IsRunning() ? match.People : std::vector<rules::bingo::Player>();
  m_shown.Show(UsersListOf(Get<BingoCompany>().Users, account, playing, UsersOrder(m_order), m_isReversed));
  const auto& shown = m_shown.All();
  m_rows.UpdateRows(
      int(shown.size()), [&shown](int row) -> QVariant { return shell::ForQml(shown[size_t(row)]); },
      [this](int row) -> double {
        const auto& id = m_shown.All()[size_t(row)].id;
        return id.empty() ? Heading : id == m_open.toStdString() ? OpenPerson : Person;
      });
  m_silent =
      std::max(0, match.Players() - int(std::ranges::count_if(shown, [](const auto& row) { return !row.id.empty(); })));
  m_isFriend = isIn(account.Friends);
  m_isUnwanted = isIn(account.BlackList);
  Q_EMIT changed();
}

void ChatUsersListController::Choose(const UsersListRow& one) {
  if (one.isMe)
    Get<core::UiBus>().Send(shell::OnOpenUserProfileRequest{one.id, one.name, "CHAT"});
  else
    m_open = m_open == shell::ForQml(one.id) ? QString() : shell::ForQml(one.id);
  Show();
  LearnFriends();
}

// They are made and lost at the portal. What has changed there, bingo's server tells when it is asked.
void ChatUsersListController::LearnFriends() {
  if (m_isFriend != Get<friends::PresenceSession>().IsFriend(m_open.toStdString()))
    Get<BingoService>().Client.Ask(rules::bingo::GetFriends{});
}

void ChatUsersListController::Befriend() {
  const std::string id = m_open.toStdString(), name = Get<BingoCompany>().NameOf(id);
  if (!m_isFriend) return social::AskForFriendship(name, id);
  tables::AskBefore(tables::LossOfFriend(name), this, [name, id] { social::EndFriendship(name, id); });
}

void ChatUsersListController::Dislike() {
  auto& client = Get<BingoService>().Client;
  const std::string id = m_open.toStdString();
  m_isUnwanted ? client.Ask(rules::bingo::RemoveFriend{id}) : client.Ask(rules::bingo::AddBlackList{id});
}

void ChatUsersListController::Vote(bool isLiked) {
  using Action = profile::VoteReputationAction;
  const auto* who = Get<BingoCompany>().Users.Find(m_open.toStdString());
  if (!who) return;
  const std::string name = shell::PlayerName(who->nickname);
  profile::VoteReputationModel vote;
  vote.UserId = who->userID;
  vote.Vote = isLiked ? Action::Like : Action::Dislike;
  profile::ProfileUtils::VoteReputation(vote, {this, [name](const engine::Result<engine::Nothing>& answer) {
                                                 shell::Toast(answer, "REPUTATION_SAVED"_text, "COMMAND_ERROR"_text,
                                                              name);
                                               }});
}

}  // namespace bingo
