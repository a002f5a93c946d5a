#include "social/friends/in_game_invite_popup_controller.h"

#include "core/navigation.h"
#include "portal/lobby/game_names.h"
#include "rules/refusals.h"
#include "social/friends/arrivals.h"
#include "social/friends/friend_joining.h"
#include "social/friends/seat_rules.h"
#include "social/people/names.h"
#include "tables/frame/rules_told.h"

namespace social {

void InGameInvitePopupController::Open(Arguments arguments) {
  engine::App::Current().Get<core::INavigationService>().Open<InGameInvitePopupController>(std::move(arguments));
}

const char* InGameInvitePopupController::ErrorIn(const std::string& refusal) {
  using namespace rules::refusals;
  if (Says(refusal, SeatIsTaken)) return "INVITE_POPUP_POSITION_OCCUPIED"_text;
  if (Says(refusal, TableIsFull)) return "INVITE_POPUP_ALL_POSITIONS_OCCUPIED"_text;
  if (Says(refusal, MatchHasBegun)) return "INVITE_POPUP_MATCH_STARTED"_text;
  if (Says(refusal, TooFewChipsToSit)) return "ROOMS_NO_ENOUGH_CHIPS"_text;
  if (refusal.starts_with(engine::NameOf(engine::Status::PermissionDenied)))
    return "PRIVATE_GAME_JOIN_TOAST_DESCRIPTION"_text;
  return "INVITE_POPUP_JOIN_FAILED"_text;
}

void InGameInvitePopupController::Awake() {
  On("BTN_Success", [this] { Press(true); });
  On("BTN_Decline", [this] { Press(false); });
  On("BTN_Close", [this] {
    if (!m_error.isEmpty()) Get<friends::PresenceSession>().RemoveInvitation(m_given.FriendId);
    Unload();
  });
  m_error = QString::fromStdString(m_given.Error);
  m_canRetry = m_given.Error == "INVITE_POPUP_POSITION_OCCUPIED";
  if (m_canRetry) Get<FriendArrivals>().RenewInvitation(m_given.FriendId);
  if (const auto sender = Get<friends::PresenceSession>().GetFriend(m_given.FriendId)) m_person = FaceOf(*sender);
  if (!m_given.Seat) return;
  portal::liveops_api::Game game;
  game.set_game_type(core::TypeNamed(m_given.Seat->GameId));
  m_game = QString::fromStdString(portal::NameOf(game));
  m_isAlly = m_given.Seat->TeamAlly;
  Get<SeatRules>().Read(*m_given.Seat, {this, [this](const auto& rules) { Set(m_rules, rules.Data); }});
}

void InGameInvitePopupController::Press(bool isYes) {
  if (IsClosing()) return;
  Unload();
  auto& joining = Get<FriendJoining>();
  if (!m_error.isEmpty() && !m_canRetry)
    Get<friends::PresenceSession>().RemoveInvitation(m_given.FriendId);
  else
    isYes ? joining.Accept(m_given.FriendId, tables::TellPrice(m_rules) ? m_given.Seat->GroupId : "", m_canRetry)
          : joining.Decline(m_given.FriendId);
}

}  // namespace social
