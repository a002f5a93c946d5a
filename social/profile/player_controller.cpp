#include "social/profile/player_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/ask.h"
#include "friends/presence_session.h"
#include "friends/social_blockade_service.h"
#include "net/session_service.h"
#include "profile/profile_service.h"
#include "profile/profile_utils.h"
#include "profile/user_session_data.h"
#include "profile/wallet.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "social/friends/friendship_answers.h"
#include "social/people/names.h"
#include "social/profile/profile_director.h"
#include "social/profile/user_report_controller.h"
#include "tables/popups/loss.h"

namespace social {

using profile::ProfileService;

namespace {

constexpr int MAX_RETRIES_GETTING_AVATAR_URL = 2;

ProfileDirector& Director() {
  return static_cast<ProfileDirector&>(engine::App::Current().Get<portal::IProfileDirector>());
}

}  // namespace

void PlayerController::Awake() {
  m_isOwn = m_player.UserId == Get<net::SessionService>().UserId();
  m_id = QString::fromStdString(m_player.UserId);
  m_name = QString::fromStdString(shell::PlayerName(m_player.UserId, m_player.UserName));
  ShowFriendship();
  Get<core::UiBus>().On<friends::OnFriendsChanged>(this, [this](const auto&) { ShowFriendship(); });

  On("BTN_AddFriend", [this] { Befriend(); });
  const auto leavesFor = [this](const char* button, std::function<void(const Arguments&)> there) {
    On(button, [this, there = std::move(there)] {
      if (IsClosing()) return;
      Unload();
      there(m_player);
    });
  };
  leavesFor("BTN_RemoveFriend", [](const auto& who) { Director().AskToRemoveFriend(who.UserId, who.UserName); });
  leavesFor("BTN_SendMessage", [](const auto& who) { Director().OpenUserInbox(who.UserId, who.UserName, who.BackTo); });
  leavesFor("BTN_Report", [](const auto& who) { UserReportController::Show(who.UserId, who.UserName); });
  On("BTN_Mute", [this] { AskToMute(); });
  On("BTN_Unmute", [this] { Mute(false); });
  On("BTN_Like", [this] { Vote(); });
  m_reading = Read();
  // What the player has wished may have come true without an answer.
  Get<core::F7nBus>().On<friends::OnReconnectListener>(this, [this](const auto&) { m_reading = Read(); });
}

void PlayerController::ShowFriendship() {
  const auto& session = Get<friends::PresenceSession>();
  Set(m_isFriend, session.IsFriend(m_player.UserId));
  Set(m_isAsked, session.IsFriendshipRequestSentTo(m_player.UserId));
}

engine::Routine PlayerController::Read() {
  profile::api::GetProfileRequest who;
  who.set_user_id(m_player.UserId);
  const auto ask = [&] { return engine::Ask(&ProfileService::GetProfile, who); };
  auto read = co_await ask();
  for (int tries = 1; tries < MAX_RETRIES_GETTING_AVATAR_URL && read.Data.Avatar.empty(); ++tries)
    read = co_await ask();
  if (!read && m_isRead) co_return;  // what is there still tells more than nothing
  const auto& known = read.Data;
  m_hasWallet = known.UserWallet.has_value();  // nobody is poor because the portal doesn't tell
  m_chips = m_hasWallet ? profile::ChipsIn(*known.UserWallet) : 0;
  if (m_isOwn) m_chips = Get<profile::UserSessionData>().Chips;  // as the bar shows them
  m_avatar = QString::fromStdString(known.Avatar);
  m_likes = known.UserReputationValue;
  m_reputation = QString::fromStdString(profile::ProfileUtils::TranslateReputation(known.UserReputation));
  if (!known.Username.empty()) m_name = QString::fromStdString(shell::PlayerName(m_player.UserId, known.Username));
  m_isRead = read.Ok;
  Took(known);
  Q_EMIT changed();
  if (m_isOwn) co_return;

  const auto blocked = co_await engine::Ask(&friends::SocialBlockadeService::ListBlocked);
  Set(m_isMuted, blocked && std::ranges::count(blocked.Data.blocked(), m_player.UserId) > 0);

  profile::api::CheckVoteRequest question;
  question.set_user_id(Get<net::SessionService>().UserId());
  question.set_target_user_id(m_player.UserId);
  const auto voted = co_await engine::Ask(&ProfileService::CheckVote, question);
  m_hasVoted = voted.Data.user_voted();
  m_canVote = voted.Ok;
  Q_EMIT changed();
}

void PlayerController::Befriend() {
  if (m_isAsking) return;
  Set(m_isAsking, true);
  AskForFriendship(m_player.UserName, m_player.UserId, [this, life = LifeOf()](bool) {
    if (!life.Ended()) Set(m_isAsking, false);
  });
}

void PlayerController::AskToMute() {
  const tables::Loss loss{
      .Title = "PLAYER_MUTE"_text,
      .Question = shell::MobileLocalization::Get("MUTE_CONFIRM"_text, shell::PlayerName(m_player.UserName)),
      .Keep = "CANCEL"_text,
      .Lose = "PLAYER_MUTE"_text};
  tables::AskBefore(loss, this, [this] { Mute(true); });
}

void PlayerController::Mute(bool isMuted) {
  if (m_isOwn || m_isMuted == isMuted || std::exchange(m_isMuting, true)) return;
  const auto told = [this, isMuted](const auto& answer) {
    m_isMuting = false;
    if (isMuted)
      Tell(answer, "USERNAME_MUTED"_text, "USERNAME_MUTED_ERROR"_text, m_player.UserName);
    else
      Tell(answer, "USERNAME_UNMUTED"_text, "USERNAME_UNMUTED_ERROR"_text, m_player.UserName);
    if (answer) Set(m_isMuted, isMuted);
  };
  auto& service = Get<friends::SocialBlockadeService>();
  if (isMuted)
    service.Block(m_player.UserId, {this, told});
  else
    service.Unblock(m_player.UserId, {this, told});
}

// A like, or the way back from it.
void PlayerController::Vote() {
  if (!m_canVote || std::exchange(m_isVoting, true)) return;
  profile::api::VoteReputationRequest vote;
  vote.set_user_id(Get<net::SessionService>().UserId());
  vote.set_target_user_id(m_player.UserId);
  const bool isLike = !m_hasVoted;
  vote.set_vote(isLike ? profile::api::VOTE_POSITIVE : profile::api::VOTE_DENIED);
  Get<ProfileService>().VoteReputation(
      vote, {this, [this, isLike](const profile::OnVoteReputationReceived& answer) {
               m_isVoting = false;
               Tell(answer, "VOTED_SUCCES"_text, "VOTED_FAIL"_text);
               if (!answer) return;
               m_likes = answer.Data.reputation_value();
               m_reputation =
                   QString::fromStdString(profile::ProfileUtils::TranslateReputation(answer.Data.reputation()));
               m_hasVoted = isLike;
               Q_EMIT changed();
               if (m_hasVoted) Q_EMIT liked();
             }});
}

}  // namespace social
