#include "bingo/bingo_controller.h"

#include "bingo/bingo_action_triggerer.h"
#include "bingo/bingo_events.h"
#include "bingo/company/bingo_company.h"
#include "bingo/company/bingo_restart_controller.h"
#include "bingo/company/notices.h"
#include "bingo/match/match_events.h"
#include "bingo/tutorial/match_recorder.h"
#include "core/navigation.h"
#include "engine/doors/analytics.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/neighbours.h"
#include "portal/lobby/the_lobby_controller.h"
#include "rules/bingo_company_messages.h"
#include "shell/loading/loading_tip_data.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "tables/chat/chat_controller.h"

namespace bingo {

using engine::RealSeconds, engine::When;
using shell::operator""_text;

constexpr double PatienceForFriend = 2;  // seconds, until the portal names the room where they play
constexpr double PatienceForOrder = 2;   // … until one just given is known

void BingoController::Begin() {
  m_tip = QString::fromStdString(shell::LoadingTipData::GetRandomTip(portal::liveops_api::GAME_TYPE_BINGO));
  Get<BingoActionTriggerer>();
  Get<MatchRecorder>();
  m_entrance.Listen();

  On("BTN_AllRooms", [this] { ShowRooms(true, "BTN_LOBBY_ROOMS"); });
  On("BTN_Rooms", [this] { ShowRooms(true, "BTN_ROOM_ROOMS"); });
  On("BTN_Back", [this] { ShowRooms(false, "BTN_Back"); });
  On("BTN_StepBack", [this] {  // the back key, which means the chat first
    if (!tables::ChatController::GoesIn()) ShowRooms(false, "BTN_Back");
  });
  On("BTN_Lobby", [this] {
    Get<BingoBus>().Send(OnRoomClosed{"HUD_HOME"});
    Get<BingoService>().Client.GoTo(Place::Lobby);
    ShowRooms(false, "BTN_Lobby");
  });

  auto& bus = Get<BingoBus>();
  bus.On<OnRoomsWanted>(this, [this](const auto&) { ShowRooms(true, "BTN_ROOM_ROOMS"); });
  bus.On<rules::bingo::UserLoginProfile>(this, [this](const auto&) { ShowLoaded(0.6); });
  bus.On<OnBingoReady>(this, [this](const auto&) {
    m_lost = {};
    m_arriving = Arrive();
  });
  bus.On<OnBingoLost>(this, [this](const OnBingoLost& end) { TellLost(end); });
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  bus.On<OnRoomOpened>(this, [this](const OnRoomOpened& wish) {  // perhaps the one where the player is already
    if (IsInRoom() && Get<BingoService>().Client.Place().IsThere()) ShowRooms(false, wish.source);
  });
  // Something may have drawn the portal's bar out over the room; whoever looks at other rooms keeps it.
  const auto fold = [this](const auto&) {
    if (m_place == u"room") ShowBar(false);
  };
  bus.On<OnGameStarted>(this, fold);
  const auto goBack = [this, fold](const auto& told) {
    m_wantsRooms = false;
    Show();
    fold(told);
  };
  bus.On<OnWin>(this, [fold, goBack](const OnWin& win) {
    if (win.isMine) return goBack(win);
    if (!win.isWatched) fold(win);
  });
  bus.On<OnExtraBallOffered>(this, [goBack](const auto& offer) {  // there are seconds to decide
    goBack(offer);
    tables::ChatController::GoesIn();
  });
  // The server will end soon. Whoever plays hears of it after their match.
  bus.On<rules::bingo::ServerShuttingDownStarted>(this, [this](const auto&) {
    const auto& match = Get<BingoService>().Client.Match();
    if (IsInRoom() && (!match.IsRunning() || match.Cards.empty())) TellClosingSoon();
  });
  bus.On<rules::bingo::Ended>(this, [this](const auto&) { TellClosingSoon(); });
  bus.On<rules::bingo::Rejected>(this, [this](const rules::bingo::Rejected& told) {
    engine::TextPairs what = {{"id", told.id}, {"reason", told.reason}};
    if (const auto& name = Get<BingoService>().Client.Account().User.alias; !name.empty())
      what.emplace_back("userName", name);
    Get<engine::EngineAnalytics>().CustomEvent("rejected", what);
  });
  Get<core::UiBus>().On<portal::OnChangeTableRequested>(this, [this](const portal::OnChangeTableRequested& to) {
    m_friendsRoom = to.groupId;
    if (!m_arriving.IsRunning()) GoToFriend();
  });
  engine::App::Current().AtQuit(this, [] { Get<BingoService>().Client.EndOrder(); });
  Connect();
}

void BingoController::Connect() {
  ShowLoaded(0.2);
  Get<BingoService>().Enter();
}

void BingoController::Destroyed() {
  if (IsInRoom()) Get<BingoBus>().Send(OnRoomClosed{"HUD_HOME"});
  auto& service = Get<BingoService>();
  service.Client.EndOrder();  // whatever door the player takes: it would buy cards as soon as they come back
  service.Exit();
}

// From the sign-in to the first room: a friend's, the one where something of the player's is at stake, or the choice
// among all, with the best in the middle.
engine::Routine BingoController::Arrive() {
  auto& service = Get<BingoService>();
  auto& client = service.Client;
  client.Ask(rules::bingo::GetRooms{});
  client.Ask(rules::bingo::GetFriendsByRoom{});
  client.Ask(rules::bingo::GetFriends{});
  m_wantsRooms = false;
  Set(m_place, "");
  const auto isThere = [&client] { return client.Place().IsThere() || client.Place().Wanted().empty(); };
  if (!std::exchange(m_isReady, true)) TellReady(portal::GameIds::Bingo);
  if (std::exchange(Get<portal::GameHandover>().PendingJoinToFriendsRoom, false))
    co_await When([this] { return !m_friendsRoom.empty(); }, PatienceForFriend);
  co_await When([&service] { return !service.Rooms.All.empty(); });
  if (!m_friendsRoom.empty()) {
    GoToFriend();
    co_await When(isThere);
    if (client.Place().In() != Place::Lobby) co_return;
  }
  if (!m_playsIn.empty()) {
    client.GoTo(m_playsIn);
    co_await When(isThere);
    if (client.Place().In() != Place::Lobby) co_return;
  }
  client.Probe();
  co_await When(isThere);
  if (!client.Place().IsThere() || client.Place().In() == Place::Lobby) ShowRooms(true, "BTN_LOBBY_ROOMS");
  if (!m_friendsRoom.empty()) GoToFriend();  // named only now
}

void BingoController::GoToFriend() { m_entrance.GoTo(std::exchange(m_friendsRoom, {}), "FRIEND"); }

void BingoController::Show() {
  const auto& client = Get<BingoService>().Client;
  const auto& place = client.Place();
  if (!place.IsThere() && !m_wantsRooms) return;
  if (place.IsThere() && !m_arriving.IsRunning()) m_playsIn = client.Match().HasStake() ? place.In() : std::string();
  if (place.IsThere() && place.In() != m_in) {
    m_in = place.In();
    if (IsInRoom()) {
      m_wantsRooms = false;
      TellJoined();
    } else {
      TellPresence({}, {});
      Get<BingoService>().Client.Ask(rules::bingo::GetRooms{});
      Get<BingoService>().Client.Ask(rules::bingo::AskAllConnectedUsers{});
    }
  }
  const char* shown = m_wantsRooms ? "rooms" : IsInRoom() ? "room" : "lobby";
  const bool isArriving = m_place.isEmpty() && !m_wantsRooms && !IsInRoom();
  if (isArriving || m_place == QLatin1String(shown)) return;
  Set(m_place, shown);
  ShowBar(m_wantsRooms || !IsInRoom());
}

void BingoController::ShowRooms(bool areShown, const std::string& source) {
  if (m_wantsRooms == areShown) return;
  m_wantsRooms = areShown;
  auto& bus = Get<BingoBus>();
  if (areShown) {
    Get<BingoService>().Client.Ask(rules::bingo::GetRooms{});
    Get<BingoService>().Client.Ask(rules::bingo::GetFriendsByRoom{});
    bus.Send(OnRoomsPopUpOpened{source});
  } else {
    bus.Send(OnRoomsPopUpClosed{source});
  }
  Show();
}

// Friends can follow the player there; in the lobby only into bingo.
void BingoController::TellPresence(const std::string& room, const std::string& name) {
  const auto& lobby = portal::TheLobbyController::Instance();
  if (lobby && lobby->CurrentGame())
    Get<core::F7nBus>().Send(portal::OnPresenceGameOpened{lobby->CurrentGame()->game(), room, name});
}

void BingoController::TellJoined() {
  const auto& room = Get<BingoService>().Client.Match().Room;
  TellPresence(room.id, room.name);
  Get<engine::EngineAnalytics>().CustomEvent("join-room", {{"userID", Get<BingoService>().Client.Account().User.ID},
                                                           {"roomID", std::to_string(room.config.ID)},
                                                           {"roomScheme", room.config.Scheme},
                                                           {"roomType", room.config.Type},
                                                           {"roomName", room.config.Name}});
}

// A server that ends at once says so itself.
engine::Routine BingoController::TellClosingSoon() {
  co_await RealSeconds(1);
  Get<BingoCompany>().TellClosing();
}

const char* BingoController::ReasonToStay() const {
  if (!IsInRoom()) return nullptr;
  const auto& client = Get<BingoService>().Client;
  if (client.IsScripted()) return Get<MatchRecorder>().IsPlaying() ? "BINGO_LEAVE"_text : "BINGO_LEAVE_LESSON"_text;
  const auto& match = client.Match();
  return match.Cards.empty() && match.Shop.Bought == 0 ? "BINGO_LEAVE"_text : "BINGO_LEAVE_CARDS"_text;
}

// Only a lesson begins anew.
bool BingoController::WaitsForPlayer() const { return !Get<BingoService>().Client.IsScripted(); }

// Once the scene goes, the line does, too.
engine::Routine BingoController::AwaitOrder(engine::Reply<engine::Nothing> ready) {
  auto& client = Get<BingoService>().Client;
  co_await When([&client] { return !client.IsAsking<rules::bingo::AutomaticPurchase>(); }, PatienceForOrder);
  client.EndOrder();
  ready.Succeed({});
}

// To come back after another device has taken over would drive that one out.
void BingoController::TellLost(OnBingoLost end) {
  m_arriving.Stop();
  end.WasScripted |= m_lost.WasScripted;  // the way back has failed
  end.IsInDoubt |= m_lost.IsInDoubt;
  m_lost = end;
  const bool wasInRoom = std::exchange(m_in, Place::Lobby) != Place::Lobby;
  if (IsLeaving()) return;
  if (wasInRoom) TellPresence({}, {});
  if (end.Why == OnBingoLost::Replaced) return CloseGame("BINGO_REPLACED"_text, "BINGO_REPLACED_TITLE"_text);
  if (end.Why == OnBingoLost::Kicked) return CloseGame(KickedText(end.Duration).c_str(), "POPUP_INFO"_text);
  if (end.Why == OnBingoLost::Restarting) {
    Get<core::INavigationService>().Open<BingoRestartController>({.Seconds = end.Duration});
    return;
  }
  std::string lost = shell::MobileLocalization::Get(end.WasScripted     ? "BINGO_LOST_LESSON"_text
                                                    : m_playsIn.empty() ? "BINGO_LOST"_text
                                                                        : "BINGO_LOST_WITH_CARDS"_text);
  if (end.IsInDoubt) lost += ' ' + shell::MobileLocalization::Get("BINGO_LOST_IN_DOUBT"_text);
  shell::Ask({.title = "BINGO_LOST_TITLE"_text,
              .description = lost,
              .decline = "BINGO_GO_HOME"_text,
              .success = "BINGO_RECONNECT"_text,
              .DeclineAction = {this, [this] { GoToLobby(); }},
              .SuccessAction = {this, [this] { Connect(); }}});
}

}  // namespace bingo
