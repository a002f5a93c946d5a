#include "social/friends/friend_joining.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "core/navigation.h"
#include "core/table_lobby.h"
#include "engine/ask.h"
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
#include "shell/popup/news.h"
#include "shell/screen_events.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "social/friends/arrivals.h"
#include "social/friends/in_game_invite_popup_controller.h"
#include "social/people/names.h"
#include "tables/frame/game_controller.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/lobby_events.h"
#include "tables/record/game_record.h"
#include "tables/service/watched_table.h"

namespace social {

using core::liveops_api::GAME_TYPE_BINGO;
using core::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM;
using core::liveops_api::GAME_TYPE_ROULETTE;
using engine::Answer;
using engine::Nothing;
using engine::Reply;

namespace {

constexpr double SecondsToOpen = 60, SecondsToSit = 30, SecondsToRefuse = 5, SecondsToSpinner = 0.4;

// The player waits, and can begin nothing else meanwhile. What opens over the screen can be touched: it may be a
// question, and there may be several of one name.
class Waiting : public engine::Owner {
 public:
  explicit Waiting(bool hasSpinner = true) : m_hasSpinner(hasSpinner) {
    for (auto* scene : Screens()) m_before.emplace_back(scene);
    auto& bus = engine::App::Current().Get<core::UiBus>();
    bus.On<shell::OnModuleOpen>(this, [this](const auto&) {
      m_isCovered = false;
      m_covering.Stop();
      Show(false, false);
    });
    bus.On<shell::OnModuleClose>(this, [this](const auto&) {
      if (!m_isCovered && !IsAnotherOpen()) m_covering = Cover();
    });
    m_covering = Cover();
  }
  ~Waiting() {
    EndLife();
    if (engine::App::IsRunning()) Show(false, false);
  }

 private:
  static std::vector<engine::Scene*> Screens() {
    auto open = engine::App::Current().Get<engine::Scenes>().Loaded();
    std::erase_if(open, [](auto* scene) { return !engine::Scenes::FindIn<shell::ModuleController>(scene); });
    return open;
  }
  bool IsAnotherOpen() const {
    return std::ranges::any_of(Screens(), [this](const engine::Scene* screen) {
      return std::ranges::none_of(m_before, [&](const auto& old) { return old == screen; });
    });
  }
  engine::Routine Cover() {
    m_isCovered = true;
    Show(true, false);
    co_await engine::RealSeconds(SecondsToSpinner);
    Show(true, m_hasSpinner);
  }
  static void Show(bool isCovered, bool hasSpinner) {
    engine::App::Current().Get<core::UiBus>().Send(
        shell::BlockingScreenEvents::OnShowBlockScreen{.screenStatus = isCovered, .spinnerStatus = hasSpinner});
  }

  const shell::News::Pause m_pause;               // they would be closed unseen on the way to the friend
  std::vector<QPointer<engine::Scene>> m_before;  // the screens that stood there already
  const bool m_hasSpinner;
  bool m_isCovered = false;
  engine::Latest m_covering;
};

std::string NameOfFriend(const std::string& id) {
  const auto pal = engine::App::Current().Get<friends::PresenceSession>().GetFriend(id);
  return pal ? shell::PlayerName(pal->UserId, pal->Username) : std::string();
}

// What the player would lose by leaving now.
std::string LossHere() {
  const auto* game = engine::App::Current().Get<engine::Scenes>().FindComponent<tables::GameController>();
  return game ? game->Loss() : std::string();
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
  bus.On<core::OnSessionFinished>(this, [this](const auto&) { Stop(); });
}

std::string FriendJoining::NameOfGame(const friends::FriendsActivityInvitationModel& invitation) {
  const auto type = core::TypeNamed(invitation.GameId);
  portal::liveops_api::Game game;
  game.set_game_type(type);
  game.set_internal_id(GetInternalId(type, invitation.InternalId));
  return portal::NameOf(game);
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

void FriendJoining::Accept(const std::string& friendId, const std::string& pricedTable, bool isAnySeat) {
  const auto& all = Get<friends::PresenceSession>().GetInvitations();
  const auto found = std::ranges::find(all, friendId, &friends::FriendsActivityInvitationModel::SenderId);
  if (found == all.end()) return InGameInvitePopupController::Open({friendId, {}, "INVITE_POPUP_TIMEDOUT"_text});
  TrackDeed("feature.friends.invite_accept");
  auto invitation = *found;
  if (isAnySeat) invitation.GroupPosition = -1;
  const auto type = core::TypeNamed(invitation.GameId);
  Target to{friendId, type, GetInternalId(type, invitation.InternalId), invitation.GroupId};
  to.IsPriceKnown = invitation.GroupId == pricedTable;
  if (invitation.type == friends::InvitationType::INGAME) to.Seat = invitation;
  Begin(std::move(to));
  Get<FriendArrivals>().Follow(friendId);
}

void FriendJoining::Decline(const std::string& friendId) {
  TrackDeed("feature.friends.invite_decline");
  if (DownloadFor(friendId)) DeclineDownload();
  Get<friends::PresenceSession>().DeclineInvitation(friendId);
}

void FriendJoining::Begin(Target to) {
  if (!HasTable(to.Type, to.Table)) to.Table.clear();
  Stop();
  m_going = Go(std::move(to));
}

void FriendJoining::Stop() {
  m_going.Stop();
  m_looking.Stop();
  m_sitting.Stop();
  SetDownload(std::nullopt);
  m_awaited.clear();
}

bool FriendJoining::IsInGame(const Target& to) const {
  const auto& own = Get<friends::PresenceSession>().OwnActivity();
  return to.Type != core::liveops_api::GAME_TYPE_INVALID && core::TypeNamed(own.application_name()) == to.Type &&
         net::Lower(own.application_id()) == net::Lower(to.InternalId);
}

// ---- A look at the table, from afar

// Why the player can't sit down there, as the portal would refuse it; empty if they can, or nobody knows.
std::string FriendJoining::RefusalAt(const tables::group::Group& table, const tables::MatchData& match,
                                     const Target& to) {
  const auto& members = table.members();
  if (match.isStarted && tables::GameRecord::Find(to.Type)->ClosesTables) return rules::refusals::MatchHasBegun;
  if (Get<profile::UserSessionData>().Chips < match.Price()) return rules::refusals::TooFewChipsToSit;
  if (uint32_t(members.size()) >= table.capacity()) return rules::refusals::TableIsFull;
  const bool isTaken = to.Seat && std::ranges::any_of(members, [&](const auto& one) {
                         return int(one.position()) == to.Seat->GroupPosition;
                       });
  return isTaken ? rules::refusals::SeatIsTaken : "";
}

// Whoever left their table for a seat that they can't have, or don't want at its price, would have lost it for nothing.
// Answers only if they can have it and want it; else they know why not.
engine::Routine FriendJoining::LookAtTable(Target to, Reply<Nothing> isWanted) {
  auto& session = Get<friends::PresenceSession>();
  const auto located = co_await engine::Ask(&tables::GroupService::Locate, to.Table);
  if (!located && located.Code != engine::Status::NotFound)
    co_return Tell("INVITE_POPUP_JOIN_FAILED"_text, false);  // the invitation still stands
  const auto& table = located.Data.group();
  if (tables::Entrance::HasSeatAt(table)) co_return isWanted.Succeed({});

  const auto* game = tables::GameRecord::Find(to.Type);
  const auto match = game->Read(table.match_descriptor(), table.capacity()).value_or(tables::MatchData());
  if (Get<profile::UserSessionData>().Chips < match.Price()) {  // what an old seat has won may suffice
    const auto goes = co_await engine::Ask(&tables::Entrance::TakeOldPrize, to.Table);
    if (!goes.Data) co_return;
  }
  std::string refusal = located ? RefusalAt(table, match, to) : located.Error;
  if (refusal.empty() && table.options().private_()) {
    // The record does not tell who is admitted. Whoever is not may not even look on.
    tables::WatchedTable look({.Heard = [](const auto&) {}});
    look.Silence = SecondsToRefuse;
    const auto seen =
        co_await engine::Ask(look, &tables::WatchedTable::Watch, to.Table, Get<net::SessionService>().UserId());
    if (seen.Code == engine::Status::PermissionDenied) refusal = seen.Error;
  }
  if (!refusal.empty()) {
    const char* why = located ? InGameInvitePopupController::ErrorIn(refusal) : "PLAYER_CANNOT_JOIN"_text;
    if (to.Seat) co_return InGameInvitePopupController::Open({to.FriendId, to.Seat, why});
    Tell(why, false);
    co_return session.RemoveInvitation(to.FriendId);
  }
  if (to.IsPriceKnown || match.Price() == 0) co_return isWanted.Succeed({});

  const std::string name = NameOfFriend(to.FriendId);
  auto question = shell::Question(
      this, {.title = "INVITE_POPUP_TITLE"_text,
             .description = game->ClosesTables  // else one sits down for nothing
                                ? shell::MobileLocalization::Get("JOIN_FOR_STAKE"_text, name, match.betValue)
                                : shell::MobileLocalization::Get("JOIN_WITH_CHIPS"_text, name, match.Price()),
             .decline = "INVITE_NOT_NOW"_text,
             .success = "JOIN"_text});
  const auto answer = co_await question;
  if (answer.Data != shell::PopupAnswer::Success) co_return;  // the invitation still stands
  to.IsPriceKnown = true;
  co_await LookAtTable(std::move(to), std::move(isWanted));  // the seat may be gone by now
}

// Only bingo's own server knows who may enter a room there, and tells it after a sign-in of its own.
shell::Question FriendJoining::AskAboutRoom(const Target& to) {
  return {this,
          {.title = "INVITE_POPUP_TITLE"_text,
           .description = shell::MobileLocalization::Get("JOIN_AT_BINGO"_text, NameOfFriend(to.FriendId)),
           .decline = "INVITE_NOT_NOW"_text,
           .success = "JOIN_ALL_THE_SAME"_text,
           .prefersDecline = true}};
}

// ---- The way to the game

engine::Routine FriendJoining::Go(Target to) {
  std::optional<Waiting> waiting(std::in_place);
  auto& bus = Get<core::UiBus>();
  auto& session = Get<friends::PresenceSession>();
  if (IsInGame(to) && session.OwnActivity().group_id() == to.Table) {
    const auto pal = session.GetFriend(to.FriendId);
    Tell("ALREADY_JOINED_TO_GAME"_text, false, pal ? pal->Username : std::string());
    co_return session.RemoveInvitation(to.FriendId);
  }

  const auto askOpen = [&](Reply<bool> reply) {
    bus.Send(portal::OnCheckGameLocked{to.Type, to.InternalId, {this, [reply](bool ok) { reply.Succeed(ok); }}});
  };
  const auto isOpen = co_await Answer<bool>(askOpen);
  if (!isOpen || !isOpen.Data) {
    Tell("PLAYER_CANNOT_JOIN"_text, false);
    co_return session.RemoveInvitation(to.FriendId);
  }
  const auto game = std::make_shared<portal::liveops_api::OpenGame>();
  game->mutable_game()->set_game_type(to.Type);
  game->mutable_game()->set_internal_id(to.InternalId);
  if (!IsInGame(to) && !portal::GameLauncher::CanOpen(*game)) {
    if (auto* lobby = portal::TheLobbyController::Instance()) lobby->OpenGame(*game);  // it says why not
    co_return session.RemoveInvitation(to.FriendId);
  }

  const bool hasSeats = !to.Table.empty() && tables::GameRecord::Find(to.Type);
  const auto look = [&](Reply<Nothing> reply) { m_looking = LookAtTable(to, std::move(reply)); };
  if (hasSeats && !co_await Answer<Nothing>(look)) co_return;
  const double seen = engine::Loop::Current().RealTime();
  // Whoever says that they leave has ended their hand at blackjack; so all else is asked before that.
  if (hasSeats) {
    const auto goes = co_await engine::Ask(&tables::Entrance::AskForOldSeat, to.Table);
    if (!goes.Data) co_return;
  }
  if (to.Type == GAME_TYPE_BINGO && !to.Table.empty() && !IsInGame(to) && !LossHere().empty()) {
    auto question = AskAboutRoom(to);
    if ((co_await question).Data != shell::PopupAnswer::Success) co_return;  // the invitation still stands
  }
  const auto askLeave = [&](Reply<bool> reply) {
    bus.Send(portal::OnCheckPendingActionsToJoinGame{{this, [reply](bool ok) { reply.Succeed(ok); }}});
  };
  const auto leaves = co_await Answer<bool>(askLeave);
  if (!leaves || !leaves.Data) co_return;
  to.IsPriceKnown = true;
  const bool wasAsked = engine::Loop::Current().RealTime() > seen + SecondsToSpinner;
  if (hasSeats && wasAsked && !co_await Answer<Nothing>(look)) co_return;  // the seat may be gone by now
  waiting.reset();

  if (IsInGame(to)) {
    CloseScreens();
    Arrive(std::move(to));
  } else {
    co_await OpenGame(std::move(to), game);
  }
}

engine::Routine FriendJoining::OpenGame(Target to, std::shared_ptr<core::liveops_api::OpenGame> game) {
  auto& bus = Get<core::UiBus>();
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
    const auto show = [this](float percent) {
      if (!m_download) return;
      m_download->Percent = std::clamp(int(percent), 0, 100);
      m_changed();
    };
    bus.Send(portal::OnChangeGameRequested{game, to.Table, {this, show}, {this, [reply] { reply.Succeed({}); }}});
  };
  m_isGameReady = false;
  const auto fetched = co_await Answer<Nothing>(fetch);  // ends without an answer if it fails, of which the lobby tells
  const bool wasFetched = m_download.has_value();
  SetDownload(std::nullopt);
  if (!fetched) co_return;
  if (wasFetched) TrackDeed("feature.friends.download.end");
  CloseScreens();
  TrackDeed("feature.friends.open_game");
  m_awaited = to.InternalId;
  co_await engine::When([&] { return m_isGameReady; }, SecondsToOpen);
  m_awaited.clear();
  if (m_isGameReady) Arrive(std::move(to));
}

void FriendJoining::Arrive(Target to) {
  if (!to.Seat) Get<friends::PresenceSession>().RemoveInvitation(to.FriendId);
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
  const Waiting waiting(false);  // the lobby's own wheel turns
  if (auto* lobby = Find<core::ITableLobby>(); lobby && lobby->IsGameLoaded(game)) {
    const auto left = co_await engine::Ask(*lobby, &core::ITableLobby::UnloadGameJoinLobbies, game);
    if (!left) co_return;
  }
  if (to.Seat) {
    const auto join = [&](Reply<std::string> reply) {
      bus.Send(tables::OnJoinInGameInvite{
          game, to.Table, to.Seat->GroupPosition, to.Seat->GamePresetId, {this, [reply](const std::string& error) {
                                                                            reply.Succeed(error);
                                                                          }}});
    };
    const auto joined = co_await Answer<std::string>(join);
    if (joined && joined.Data.empty()) co_return Get<friends::PresenceSession>().RemoveInvitation(to.FriendId);
    InGameInvitePopupController::Open({to.FriendId, to.Seat, InGameInvitePopupController::ErrorIn(joined.Data)});
    co_return;
  }
  m_isAtTable = false;
  bus.Send(portal::OnEnterTableRequested{game, to.Table, {this, [] {}}});
  co_await engine::When([&] { return m_isAtTable; }, SecondsToSit);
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
