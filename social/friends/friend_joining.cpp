#include "social/friends/friend_joining.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/table_lobby.h"
#include "net/lower.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/neighbours.h"
#include "portal/lobby/the_lobby_controller.h"
#include "profile/user_session_data.h"
#include "rules/refusals.h"
#include "shell/module_controller.h"
#include "shell/screen_events.h"
#include "social/friends/in_game_invite_popup_controller.h"
#include "social/people/names.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/lobby_events.h"
#include "tables/record/game_record.h"
#include "tables/service/watched_table.h"

namespace social {

using core::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM;
using core::liveops_api::GAME_TYPE_ROULETTE;
using engine::Answer;
using engine::Nothing;
using engine::Reply;

namespace {

constexpr double SecondsToOpen = 60, SecondsToSit = 30, SecondsToRefuse = 5;

void CoverScreen(bool isCovered) {
  engine::App::Current().Get<core::UiBus>().Send(
      shell::BlockingScreenEvents::OnShowBlockScreen{.screenStatus = isCovered, .spinnerStatus = isCovered});
}

}  // namespace

FriendJoining::FriendJoining() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnGameReady>(this, [this](const auto&) { m_isGameReady = true; });
  // Another game that the player opens meanwhile is not the way to the friend.
  bus.On<portal::OnGameOpened>(this, [this](const portal::OnGameOpened& opened) {
    if (m_awaited.empty() || opened.Game.internal_id() == m_awaited) return;
    m_awaited.clear();
    m_going.Stop();
  });
  bus.On<portal::OnTableJoined>(this, [this](const auto&) { m_isAtTable = true; });
}

std::string FriendJoining::GetInternalId(core::GameType type, const std::string& originalInternalId) {
  if (type == GAME_TYPE_ROULETTE) return "jogo-ruleta_vj";
  if (type == GAME_TYPE_POKER_TEXAS_HOLDEM) return "vj_poker_texas";
  return originalInternalId.empty() ? net::Lower(core::TypeName(type)) : originalInternalId;
}

bool FriendJoining::HasTable(core::GameType type, const std::string& table) {
  const auto* record = tables::GameRecord::Find(type);
  return !table.empty() && (!record || record->HasLobby);
}

void FriendJoining::Join(const std::string& friendId) {
  const auto pal = Get<friends::PresenceSession>().GetFriend(friendId);
  if (!pal || !pal->IsInGame()) return Tell("PLAYER_CANNOT_JOIN"_text, false);
  TrackDeed("feature.friends.join_game");
  const auto& activity = pal->UserActivity;
  const auto type = core::TypeNamed(activity.application_name());
  Begin({friendId, type, GetInternalId(type, activity.application_id()), activity.group_id(), std::nullopt});
}

void FriendJoining::Accept(const std::string& friendId, bool isAnySeat) {
  const auto& all = Get<friends::PresenceSession>().GetInvitations();
  const auto found = std::ranges::find(all, friendId, &friends::FriendsActivityInvitationModel::SenderId);
  if (found == all.end()) return InGameInvitePopupController::Open({friendId, {}, "INVITE_POPUP_TIMEDOUT"_text});
  TrackDeed("feature.friends.invite_accept");
  auto invitation = *found;
  if (isAnySeat) invitation.GroupPosition = -1;
  const auto type = core::TypeNamed(invitation.GameId);
  Target to{friendId, type, GetInternalId(type, invitation.InternalId), invitation.GroupId, std::nullopt};
  if (invitation.type == friends::InvitationType::INGAME) to.Seat = invitation;
  Begin(std::move(to));
}

void FriendJoining::Decline(const std::string& friendId) {
  TrackDeed("feature.friends.invite_decline");
  if (DownloadFor(friendId)) DeclineDownload();
  Get<friends::PresenceSession>().DeclineInvitation(friendId);
}

void FriendJoining::Begin(Target to) {
  if (!HasTable(to.Type, to.Table)) to.Table.clear();
  m_going.Stop();
  if (m_sitting.IsRunning()) {
    m_sitting.Stop();
    CoverScreen(false);
  }
  SetDownload(std::nullopt);
  m_awaited.clear();
  m_going = Go(std::move(to));
}

bool FriendJoining::IsInGame(const Target& to) const {
  const auto& own = Get<friends::PresenceSession>().OwnActivity();
  return to.Type != core::liveops_api::GAME_TYPE_INVALID && core::TypeNamed(own.application_name()) == to.Type &&
         net::Lower(own.application_id()) == net::Lower(to.InternalId);
}

std::string FriendJoining::RefusalAt(const tables::group::Group& table, const Target& to) {
  const auto* game = tables::GameRecord::Find(to.Type);
  if (!game || tables::Entrance::HasSeatAt(table)) return {};
  const auto& members = table.members();
  if (game->ClosesTables) {
    const auto match = game->Read(table.match_descriptor(), table.capacity());
    if (match && match->isStarted) return rules::refusals::MatchHasBegun;
    if (match && engine::App::Current().Get<profile::UserSessionData>().Chips < match->betValue)
      return rules::refusals::TooFewChipsToSit;
  }
  if (uint32_t(members.size()) >= table.capacity()) return rules::refusals::TableIsFull;
  const bool isTaken = to.Seat && std::ranges::any_of(members, [&](const auto& one) {
                         return int(one.position()) == to.Seat->GroupPosition;
                       });
  return isTaken ? rules::refusals::SeatIsTaken : "";
}

// ---- The way to the game

engine::Routine FriendJoining::Go(Target to) {
  auto& bus = Get<core::UiBus>();
  auto& session = Get<friends::PresenceSession>();
  if (IsInGame(to) && session.OwnActivity().group_id() == to.Table) {
    const auto pal = session.GetFriend(to.FriendId);
    Tell("ALREADY_JOINED_TO_GAME"_text, false, pal ? pal->Username : std::string());
    session.RemoveInvitation(to.FriendId);
    co_return;
  }

  const auto askOpen = [&](Reply<bool> reply) {
    bus.Send(portal::OnCheckGameLocked{to.Type, to.InternalId, {this, [reply](bool ok) { reply.Succeed(ok); }}});
  };
  const auto isOpen = co_await Answer<bool>(askOpen);
  if (!isOpen || !isOpen.Data) {
    Tell("PLAYER_CANNOT_JOIN"_text, false);
    session.RemoveInvitation(to.FriendId);
    co_return;
  }
  const auto game = std::make_shared<portal::liveops_api::OpenGame>();
  game->mutable_game()->set_game_type(to.Type);
  game->mutable_game()->set_internal_id(to.InternalId);
  if (!portal::GameLauncher::CanOpen(*game)) {
    if (auto* lobby = portal::TheLobbyController::Instance()) lobby->OpenGame(*game);  // it says why not
    session.RemoveInvitation(to.FriendId);
    co_return;
  }
  if (!to.Table.empty() && tables::GameRecord::Find(to.Type)) {
    const auto locate = [&](Reply<tables::group::LocateResponse> reply) {
      Get<tables::GroupService>().LocateGroup(to.Table, std::move(reply));
    };
    const auto located = co_await Answer<tables::group::LocateResponse>(locate);
    std::string refusal = located ? RefusalAt(located.Data.group(), to) : std::string();
    const bool isPrivate = located && located.Data.group().options().private_();
    if (refusal.empty() && isPrivate && !tables::Entrance::HasSeatAt(located.Data.group())) {
      // The record does not tell who is admitted. Whoever is not may not even look on.
      tables::WatchedTable look({.Heard = [](const auto&) {}});
      look.Silence = SecondsToRefuse;
      const auto seen = co_await Answer<Nothing>(
          [&](Reply<Nothing> reply) { look.Watch(to.Table, Get<net::SessionService>().UserId(), std::move(reply)); });
      if (seen.Code == engine::Status::PermissionDenied) refusal = seen.Error;
    }
    if (!refusal.empty()) {  // whoever left their table for this would have lost it for nothing
      const char* why = InGameInvitePopupController::ErrorIn(refusal);
      if (to.Seat) co_return InGameInvitePopupController::Open({to.FriendId, to.Seat, why});
      Tell(why, false);
      session.RemoveInvitation(to.FriendId);
      co_return;
    }
  }
  const auto askLeave = [&](Reply<bool> reply) {
    bus.Send(portal::OnCheckPendingActionsToJoinGame{{this, [reply](bool ok) { reply.Succeed(ok); }}});
  };
  const auto leaves = co_await Answer<bool>(askLeave);
  if (!leaves || !leaves.Data) co_return;  // the invitation still stands
  if (!to.Table.empty()) {
    const auto askOldSeat = [&](Reply<bool> reply) {
      Get<tables::Entrance>().AskForOldSeat(to.Table, std::move(reply));
    };
    const auto goes = co_await Answer<bool>(askOldSeat);
    if (!goes.Data) co_return;
  }

  if (!IsInGame(to)) {
    const auto askInstalled = [&](Reply<std::pair<bool, float>> reply) {
      bus.Send(portal::OnCheckGameInstalled{game, {this, [reply](bool isThere, float size) {
                                                     reply.Succeed({isThere, size});
                                                   }}});
    };
    const auto installed = co_await Answer<std::pair<bool, float>>(askInstalled);
    if (installed && !installed.Data.first) {
      SetDownload(Download{to.FriendId, portal::NameOf(game->game()), int(installed.Data.second)});
      co_await engine::When([this] { return !m_download || m_download->Percent >= 0; });
      if (!m_download) co_return;
    }
    const auto fetch = [&](Reply<Nothing> reply) {
      bus.Send(portal::OnChangeGameRequested{game,
                                             to.Table,
                                             {this,
                                              [this](float percent) {
                                                if (!m_download) return;
                                                m_download->Percent = std::clamp(int(percent), 0, 100);
                                                m_changed();
                                              }},
                                             {this, [reply] { reply.Succeed({}); }}});
    };
    m_isGameReady = false;
    const auto fetched =
        co_await Answer<Nothing>(fetch);  // ends without an answer if it fails, of which the lobby tells
    const bool wasFetched = m_download.has_value();
    SetDownload(std::nullopt);
    if (!fetched) co_return;
    if (wasFetched) TrackDeed("feature.friends.download.end");
    CloseScreens();
    TrackDeed("feature.friends.open_game");
    m_awaited = to.InternalId;
    const double end = engine::Loop::Current().RealTime() + SecondsToOpen;
    co_await engine::When([&] { return m_isGameReady || engine::Loop::Current().RealTime() >= end; });
    m_awaited.clear();
    if (!m_isGameReady) co_return;
  } else {
    CloseScreens();
  }
  if (!to.Seat) session.RemoveInvitation(to.FriendId);
  if (!to.Table.empty()) m_sitting = Sit(std::move(to));
}

void FriendJoining::CloseScreens() {
  engine::App::Current().Get<core::UiBus>().Send(portal::OnFriendsForceClose{});
  for (auto* scene : engine::App::Current().Get<engine::Scenes>().Loaded())
    for (auto* screen : engine::Scenes::AllIn<shell::ModuleController>(scene)) screen->Unload();
}

// ---- … and to the table

engine::Routine FriendJoining::Sit(Target to) {
  auto& bus = Get<core::UiBus>();
  const auto* record = tables::GameRecord::Find(to.Type);
  if (!record) {  // its own lobby takes the player to the room
    bus.Send(portal::OnEnterTableRequested{net::Lower(core::TypeName(to.Type)), to.Table, {}});
    co_return;
  }
  const std::string game = record->Id;
  CoverScreen(true);
  if (auto* lobby = Find<core::ITableLobby>(); lobby && lobby->IsGameLoaded(game)) {
    const auto leave = [&](Reply<Nothing> reply) { lobby->UnloadGameJoinLobbies(game, std::move(reply)); };
    const auto left = co_await Answer<Nothing>(leave);
    co_await engine::NextFrame();  // the old table is let go of by then
    if (!left) co_return CoverScreen(false);
  }
  if (to.Seat) {
    const auto join = [&](Reply<std::string> reply) {
      bus.Send(tables::OnJoinInGameInvite{
          game, to.Table, to.Seat->GroupPosition, to.Seat->GamePresetId, {this, [reply](const std::string& error) {
                                                                            reply.Succeed(error);
                                                                          }}});
    };
    const auto joined = co_await Answer<std::string>(join);
    CoverScreen(false);
    if (joined && joined.Data.empty()) co_return Get<friends::PresenceSession>().RemoveInvitation(to.FriendId);
    InGameInvitePopupController::Open({to.FriendId, to.Seat, InGameInvitePopupController::ErrorIn(joined.Data)});
    co_return;
  }
  m_isAtTable = false;
  bus.Send(portal::OnEnterTableRequested{game, to.Table, {this, [] {}}});
  const double end = engine::Loop::Current().RealTime() + SecondsToSit;
  co_await engine::When([&] { return m_isAtTable || engine::Loop::Current().RealTime() >= end; });
  CoverScreen(false);
}

// ---- A game that has to be fetched

const FriendJoining::Download* FriendJoining::DownloadFor(const std::string& friendId) const {
  return m_download && m_download->FriendId == friendId ? &*m_download : nullptr;
}

void FriendJoining::SetDownload(std::optional<Download> download) {
  if (!m_download && !download) return;
  m_download = std::move(download);
  m_changed();
}

void FriendJoining::AcceptDownload() {
  if (!m_download || m_download->Percent >= 0) return;
  TrackDeed("feature.friends.download.start");
  m_download->Percent = 0;
  m_changed();
}

void FriendJoining::DeclineDownload() {
  if (m_download && m_download->Percent < 0) SetDownload(std::nullopt);
}

}  // namespace social
