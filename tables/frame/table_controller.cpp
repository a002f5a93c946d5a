#include "tables/frame/table_controller.h"

#include <algorithm>
#include <cmath>

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "core/storage/player_pref_service.h"
#include "core/table_lobby.h"
#include "engine/ask.h"
#include "engine/scenes.h"
#include "engine/system.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "profile/user_session_data.h"
#include "rules/refusals.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/chat/chat_place.h"
#include "tables/frame/invite_list_controller.h"
#include "tables/frame/profile_events.h"
#include "tables/frame/reconnect_popup_controller.h"
#include "tables/frame/rules_told.h"
#include "tables/frame/table_sounds.h"
#include "tables/frame/tracking_meta.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/cards/avatar_options_controller.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/shared_data.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/reconnect_analytics_tracker.h"

namespace tables {
namespace {

using shell::ForQml;
using shell::operator""_text;
using Outage = telemetry::ReconnectAnalyticsEvent;

constexpr double SecondsOfRepetition = 0.5;
constexpr double SecondsToHearMissed = 1;   // what was told to a sleeping device
constexpr double SecondsToRead = 4;         // what has happened, before the game says what to do next
constexpr double SecondsBeforeRefresh = 2;  // when the table could not be read
constexpr int LastSeconds = 5;              // that tick
constexpr int MostPositions = 15;
constexpr const char* OwnTable = "OWN_PRIVATE_TABLE_ID";

// Behind a photo with a clear ground, and until it is there: the same colour for the same player.
QString TintOf(const std::string& player) {
  static constexpr std::array tints = {"#E8776A", "#8F6BE0", "#57B98B", "#E2A23C", "#3CAFC0", "#4C96F6", "#D9688F"};
  return QString::fromLatin1(tints[std::hash<std::string>()(player) % tints.size()]);
}

QString NameOf(Side side) {
  return QString::fromLatin1(side == Side::Ally ? "ally" : side == Side::Rival ? "rival" : "");
}

void CountOutage(telemetry::ReconnectAnalyticsEvent event) {
  engine::App::Current().Get<telemetry::ReconnectAnalyticsTracker>().LogEvent(event);
}

// The match that I was ready for is over.
bool IsTooLate(const std::string& error) { return rules::refusals::Says(error, rules::refusals::TooLate); }

}  // namespace

const std::string& TableController::Me() const { return Get<net::SessionService>().UserId(); }
const std::string& TableController::TableId() const { return Get<GroupService>().currentGroupId; }
bool TableController::IsInStep() const { return m_hasState && Get<GroupService>().IsInStep(); }
bool TableController::IsCatchingUp() const {
  return IsFresh() || engine::Loop::Current().RealTime() < m_syncedAt + SecondsOfRepetition;
}

void TableController::Start() {
  SetInRound(true);  // a table pays before it tells, and longer still before that is seen
  ListenToTable();
  ListenToPlayer();
  // From wherever the player comes: not every way leads through a lobby that has asked for it.
  Get<core::UiBus>().Send(portal::OnHUDProfileVisibility{.alwaysVisible = true});
  GameController::Start();
  Enter();
}

void TableController::ListenToTable() {
  Get<GroupService>().Heard = [this](const Any& event) { Heard(event); };
  AtEnd([] { Get<GroupService>().Heard = nullptr; });
  auto& bus = Get<core::F7nBus>();
  // A portal may tell a line on the table's stream, in its channel, or both.
  bus.On<OnChatMessageReceived>(this, [this](const auto& event) {
    m_bubbles.TakeChat(event.Data.sender(), event.Data.content(), event.Data.id());
  });
  Get<ChatPlace>().OnSaid.Add(
      this, [this](const ChatMessageModel& line) { m_bubbles.TakeChat(line.userId, line.messageText, line.Id); });
  bus.On<OnConnectionLostEvent>(this, [this](const auto&) {
    m_wasLost = Get<SharedData>().KeepsSeat = true;
    CountOutage(Outage::ConnectionLost);
    Refresh();
  });
  bus.On<OnReconnectedEvent>(this, [this](const auto&) {
    CountOutage(Outage::ConnectionReconnecting);
    Enter();
  });
  Get<engine::System>().OnUnseen(this, [this] { m_waking = ReadClock(); });
  bus.On<OnTerminatedEvent>(this, [this](const auto&) { CloseTable(); });
  bus.On<OnGroupTerminatedEvent>(this, [this](const OnGroupTerminatedEvent& event) {
    if (event.IsOver) Get<Entrance>().NoteMatch(false);  // the player hears of it here
    if (event.IsOpenElsewhere) {
      Get<SharedData>().KeepsSeat = true;  // it is the other device's
      m_concluding.Stop();
      CloseTable("TABLE_ELSEWHERE"_text, "TABLE_ELSEWHERE_TITLE"_text);
    } else if (m_wasLost && !event.IsOver && !m_concluding.IsRunning()) {
      CloseTable("TABLE_LOST"_text, "LOST_CONNECTION"_text);
    } else if (HasEndedAway()) {
      CloseTable("TABLE_ENDED_AWAY"_text, "MATCH_ENDED"_text);
    } else {
      CloseTable();
    }
  });
  bus.On<portal::OnUnreadMessage>(this, [this](const auto& event) {
    if (event.InChat) Set(m_unread, event.messages);
  });
}

void TableController::ListenToPlayer() {
  auto& bus = Get<core::UiBus>();
  bus.On<core::OnWebAutoRefresh>(this, [this](const auto&) { Enter(); });
  bus.On<portal::OnGameClosed>(this, [this](const auto&) {  // whoever goes home looks for no seat
    m_finding.Stop();
    m_seatFinder.Stop();
  });
  bus.On<portal::OnBalanceUpdated>(this, [this](const auto&) {
    if (std::ranges::any_of(Facts().Seats, &SeatFacts::HasWallet)) Refresh();
  });
  bus.On<shell::OnLanguageChanged>(this, [this](const auto&) {
    ShowRules(Get<GroupService>().currentGroup);
    Q_EMIT changed();
  });

  On("BTN_Chat", [this] { Get<core::UiBus>().Send(portal::OnChatStateNeedsChange{}); });
  On("BTN_PrivateHelp", [this] { Set(m_isPrivateExplained, true); });
  On("BTN_ClosePrivateHelp", [this] { Set(m_isPrivateExplained, false); });
  OnToggle("TGL_Public", [this](bool isPublic) { SetPublic(isPublic); });

  const auto invite = [this](const SeatFacts& seat) {
    if (auto* list = engine::Scenes::FindIn<InGameInviteListController>(InScene()))
      list->Show(int(seat.Position), seat.Side == Side::Ally);
  };
  On("BTN_Invite", [this, invite] {
    auto free = Facts().Seats;
    std::erase_if(free, [](const SeatFacts& seat) { return !seat.Player.empty(); });
    const auto mine = std::ranges::find(free, Side::Ally, &SeatFacts::Side);  // a friend is no opponent
    if (!free.empty()) invite(mine == free.end() ? free.front() : *mine);
  });
  for (int position = 0; position < MostPositions; ++position) {
    const auto seat = [this, position] {
      const auto all = Facts().Seats;
      const auto found =
          std::find_if(all.begin(), all.end(), [&](const auto& one) { return int(one.Position) == position; });
      return found == all.end() ? SeatFacts() : *found;
    };
    const std::string number = std::to_string(position);
    On("SEAT_" + number, [this, seat] { ShowPlayer(seat().Player); });
    On("BTN_Mute_" + number, [this, seat] {
      m_bubbles.ToggleMute(seat().Player);
      Refresh();
    });
    On("BTN_Invite_" + number, [invite, seat] { invite(seat()); });
  }
}

void TableController::ShowPlayer(const std::string& player) {
  if (player.empty()) return;
  const auto& who = m_people[player];
  auto* menu = engine::Scenes::FindIn<AvatarOptionsController>(InScene());
  if (menu && player != Me()) return menu->Show(player, shell::PlayerName(player, who.Name), who.Avatar);
  Get<core::UiBus>().Send(OnProfileShow{player, who.Name, "INGAME"});
}

void TableController::Enter() {
  m_syncing.Stop();
  m_syncing = Sync();
}

void TableController::AskForTable(engine::Reply<SyncData> reply) { Get<GroupService>().Sync(std::move(reply)); }

void TableController::FindTable(SeatFinder::Wish wish, engine::Reply<SyncData> reply) {
  m_finding = SitDown(std::move(wish), std::move(reply));
}

engine::Routine TableController::SitDown(SeatFinder::Wish wish, engine::Reply<SyncData> reply) {
  if (!wish.IsForOne) {  // among others one sits at one table only
    const auto mayGo = co_await engine::Ask(&Entrance::AskForOldSeat, "");
    if (!mayGo.Data) co_return GoToLobby();
  }
  const auto seated = co_await engine::Ask(m_seatFinder, &SeatFinder::Find, wish);
  if (seated) co_return AskForTable(std::move(reply));
  TellFailure(seated.Error);
  GoToLobby();
}

// The table as it stands, from which all follows; then the portal may begin.
engine::Routine TableController::Sync() {
  const shell::News::Pause calm;  // it may be my turn
  for (int tries = 0; tries < 2; ++tries) {
    const auto answer = co_await engine::Ask(*this, &TableController::AskForTable);
    if (IsLeaving()) co_return;  // the portal would begin a match with whoever is said to be ready
    if (answer) {
      if (m_wasLost) CountOutage(Outage::ConnectionRecovered);
      TakeSnapshot(answer.Data.Group, answer.Data.Match);
      co_return;
    }
    if (answer.Code == engine::Status::Cancelled) co_return;  // a newer one is on its way
    if (auto* line = engine::Scenes::FindIn<ReconnectPopupController>(InScene()))
      line->StartRefreshingPhase(SecondsBeforeRefresh);
    co_await engine::RealSeconds(SecondsBeforeRefresh);
  }
  if (m_wasLost) CountOutage(Outage::ConnectionRecoveredFailed);
  Get<SharedData>().KeepsSeat |= m_hasState;
  CloseTable("TABLE_LOST"_text, "LOST_CONNECTION"_text);
}

void TableController::TakeSnapshot(const group::Group& table, const Any& match) {
  if (auto* line = engine::Scenes::FindIn<ReconnectPopupController>(InScene())) line->Hide();
  // To a match that went on without them: their chips may have changed, too.
  const bool comesBack = std::exchange(Get<SharedData>().KeepsSeat, false);
  const bool isFirst = !std::exchange(m_hasState, true);
  m_bubbles.Clear();
  TakeTable(table);
  const auto& members = table.members();
  const bool hasSeat =
      std::any_of(members.begin(), members.end(), [this](const auto& one) { return one.player().id() == Me(); });
  if (!hasSeat && !isFirst && !m_isWatching) {
    const auto* game = GameRecord::Find(table.game_id());
    if (!game || !game->ClosesTables || !HasEndedAway()) return LoseSeat(table);
    Get<portal::Purse>().Read();
    return CloseTable("TABLE_ENDED_AWAY"_text, "MATCH_ENDED"_text);  // others have stayed for the next one
  }
  m_isWatching = !hasSeat;
  if (hasSeat && members.size() == 1) Own();  // whoever is alone at a private table has opened it
  m_isOwner = hasSeat && Get<core::PlayerPrefService>().GetString(OwnTable) == table.id();

  m_syncedAt = engine::Loop::Current().RealTime();
  m_isFresh = true;
  ResetState(match);  // which shows it
  m_isFresh = false;
  // The match goes on without me.
  if (hasSeat && std::ranges::none_of(Facts().Seats, [this](const SeatFacts& seat) { return IsMine(seat); }))
    return CloseTable("TABLE_LOST"_text, "LOST_CONNECTION"_text);
  m_isBegun = IsBegun();
  if (m_isBegun) m_isConcluded = false;
  if (hasSeat) Get<Entrance>().NoteMatch(m_isBegun);
  StartClock(Facts().Turn);
  Refresh();
  if (hasSeat && TellsReady() && !m_withdrawing.IsRunning())
    Get<GroupService>().Ready({this, [this](const engine::Result<engine::Nothing>& answer) {
                                 if (!answer && IsTooLate(answer.Error) && !HasEnded() && !IsVoting())
                                   CloseTable("TABLE_ENDED_AWAY"_text, "MATCH_ENDED"_text);
                               }});
  else if (hasSeat)  // the table's chat is also for whoever rests
    Get<core::F7nBus>().Send(OnClientConnectedWithGroupEvent{table.id()});
  if (std::exchange(m_wasLost, false) || comesBack) Get<portal::Purse>().Read();
  if (table.concludable() && hasSeat) m_concluding = Conclude(table.id());
}

// It is theirs to open, also after the app was started anew.
void TableController::Own() {
  m_isOwner = m_isPrivate;
  if (m_isOwner) Get<core::PlayerPrefService>().SetString(OwnTable, TableId());
}

// The match that I played, and of whose end I know nothing.
bool TableController::HasEndedAway() const {
  return m_wasLost && m_isBegun && !m_isWatching && !HasEnded() && !m_concluding.IsRunning();
}

// Why is told once the balance is known: somebody who was away may have lost it all, or won. Whoever plays a match has
// paid for it already.
void TableController::LoseSeat(const group::Group& table) {
  m_isSeatLost = true;
  const auto* game = GameRecord::Find(table.game_id());
  const bool hasPaid = m_isBegun && game && game->ClosesTables;
  Get<portal::Purse>().Read({this, [this, table, hasPaid](const auto&) {
                               m_isSeatLost = false;
                               LoseSeat(hasPaid ? "TABLE_SEAT_LOST"_text : Entrance::WhySeatIsLost(table));
                             }});
}

void TableController::TakeTable(const group::Group& table) {
  Get<net::SessionService>().SetParentGameId(table.game_id());  // not every game has a lobby that says so
  for (const auto& player : table.players()) m_people[player.id()] = {player.name(), player.avatar_url()};
  for (const auto& member : table.members()) {
    auto& person = m_people[member.player().id()];
    if (!member.player().name().empty()) person = {member.player().name(), member.player().avatar_url()};
    person.IsAway = member.ghost();
  }
  m_isPrivate = table.options().private_();
  const auto bet = table.meta().find(Entrance::METAKEY_SELECTED_BET);
  m_bet = bet == table.meta().end() ? 0 : std::atoll(bet->second.c_str());
  ShowRules(table);
  m_tableName = ForQml(table.id()).right(4).toUpper();
}

void TableController::ShowRules(const group::Group& table) {
  const auto* record = GameRecord::Find(table.game_id());
  m_isVip = record && record->IsVip(m_bet);
  const auto data = record ? record->Read(table.match_descriptor(), table.capacity()) : std::nullopt;
  m_rules = TellRules(data ? data->choice : rules::Choice(), m_bet, data ? data->access : 0);
}

void TableController::Heard(const Any& event) {
  const auto& table = Get<GroupService>().currentGroup;
  if (net::IsFieldOfType<group::JoinedEvent>(event) || net::IsFieldOfType<group::GhostinessChangedEvent>(event) ||
      net::IsFieldOfType<group::OptionsChangedEvent>(event))
    TakeTable(table);
  if (net::IsFieldOfType<group::OptionsChangedEvent>(event)) m_isOpening = false;
  if (net::IsFieldOfType<group::BecameConcludableEvent>(event) && !m_isWatching) m_concluding = Conclude(TableId());
  if (!m_hasState) return;
  if (const auto readied = net::ConvertFromAny<group::ReadiedEvent>(event);
      readied && !readied->ready() && readied->player_id() == Me() && m_withdrawing.IsRunning()) {
    m_withdrawnAt = 0;  // what the table has told before has been heard
    return;             // whoever goes does not rest
  }
  if (const auto left = net::ConvertFromAny<group::LeftEvent>(event)) {
    if (left->player_id() == Me()) return LoseSeat(table);
    // Whoever is left alone at a private table has it.
    if (!m_isWatching && std::ranges::all_of(table.members(), [&](const auto& one) {
          return one.player().id() == Me() || one.player().id() == left->player_id();
        }))
      Own();
  }
  const bool wasPlaying = m_isBegun;
  TakeEvent(event);
  m_isBegun = IsBegun();
  if (!wasPlaying && m_isBegun) m_isConcluded = false;
  if (wasPlaying != m_isBegun) TellMatch();
  HearOfMatch(event);
  if (const auto concluded = net::ConvertFromAny<group::ConcludedEvent>(event)) TakeConclusion(concluded->player_id());
  Refresh();
}

std::string TableController::ActionOf(const std::string& what) const { return tables::ActionOf(what); }

bool TableController::WasRefused(const std::string& error) {
  if (!IsLineDead(error)) return true;
  TellFailure(error);
  return false;
}

// "/quillongames.api.game.rummy.Rummy/Play"
void TableController::LogRefusal(const char* call, const std::string& error) {
  const std::string path = call;
  const auto game = path.rfind('.') + 1, method = path.rfind('/');
  qWarning("%sServiceMobile: error in %s request: %s", path.substr(game, method - game).c_str(),
           path.substr(method + 1).c_str(), error.c_str());
}

void TableController::TellMatch() {
  CountOutage(m_isBegun ? Outage::MatchStarted : Outage::MatchEnded);
  if (!m_isWatching) Get<Entrance>().NoteMatch(m_isBegun);
  // Won because all others have left, it was no match's end.
  if (!m_isBegun && (!HasEnded() || Get<GroupService>().currentGroup.concludable())) return;
  if (TellsMatches() == Teller::Frame) TrackMatch(m_isBegun ? "open" : "close");
}

void TableController::TrackMatch(const char* what, const char* button) const {
  Get<telemetry::ActionTriggersTracker>().TrackTrigger(ActionOf(std::string("match.") + what), button,
                                                       telemetry::TriggerType::User,
                                                       core::ToJson(MatchIdMeta{TableId()}));
}

void TableController::Refresh() {
  if (!m_hasState) return;
  const TableFacts facts = Facts();
  m_isWaiting = facts.IsWaiting && !HasEnded() && !IsVoting();
  m_isPrivateExplained &= m_isWaiting;
  m_pot = facts.Pot;
  const bool hadSides = !m_sides.isEmpty();
  m_sides.clear();
  for (const auto& side : facts.Sides) {
    QVariantList faces;
    for (const auto& player : side.Players) faces.append(FaceOf(player));
    m_sides.append(QVariantMap{{QStringLiteral("points"), qlonglong(Scored(size_t(m_sides.size()), side.Points))},
                               {QStringLiteral("of"), qlonglong(side.Of)},
                               {QStringLiteral("rounds"), qlonglong(side.Rounds)},
                               {QStringLiteral("ofRounds"), qlonglong(side.OfRounds)},
                               {QStringLiteral("faces"), faces}});
  }
  // The handle of the portal's bar has room for the player's chips only where no scores of pairs stand beside it.
  if (hadSides == m_sides.isEmpty())
    Get<core::UiBus>().Send(portal::OnHUDProfileVisibility{.alwaysVisible = m_sides.isEmpty()});
  ShowClock(facts.Turn);
  ShowSeats(facts);
  ShowMatch();
  const bool isInTurn = std::ranges::count(m_shownTurn.Players, Me()) > 0;
  Get<ChatPlace>().GiveWay(!m_isWatching && (isInTurn || IsPausing() || HasEnded()));
  const bool isBusy = (facts.IsPlaying || facts.IsShowing) && !HasEnded() && !IsPausing() && !m_isWatching;
  if (isBusy && !m_quiet) m_quiet.emplace();
  if (!isBusy) m_quiet.reset();
  Shows();
  Q_EMIT changed();
}

QVariantMap TableController::FaceOf(const std::string& player) const {
  const auto known = m_people.find(player);
  const Person person = known == m_people.end() ? Person() : known->second;
  return {{QStringLiteral("id"), ForQml(player)},
          {QStringLiteral("name"), ForQml(shell::PlayerName(player, person.Name))},
          {QStringLiteral("avatar"), ForQml(person.Avatar)},
          {QStringLiteral("tint"), TintOf(player)}};
}

void TableController::ShowSeats(const TableFacts& facts) {
  m_seats.clear();
  for (const auto& seat : facts.Seats) {
    const auto known = m_people.find(seat.Player);
    const bool isAway = seat.HasLeft || (known != m_people.end() && known->second.IsAway);
    // Who goes while the others vote for another match leaves a free seat.
    const bool isFree = seat.Player.empty() || (isAway && IsVoting());
    QVariantMap view = isFree ? QVariantMap() : FaceOf(seat.Player);
    view[QStringLiteral("position")] = seat.Position;
    view[QStringLiteral("side")] = NameOf(seat.Side);
    if (!isFree) {
      view[QStringLiteral("isMe")] = seat.Player == Me();
      view[QStringLiteral("isAway")] = isAway;
      view[QStringLiteral("isOut")] = seat.IsOut;
      view[QStringLiteral("isAsleep")] = seat.IsAsleep;
      view[QStringLiteral("shines")] = m_shines.contains(seat.Player) ? m_shines.at(seat.Player) : 0;
      const auto& inTurn = m_shownTurn.Players;
      view[QStringLiteral("inTurn")] = std::find(inTurn.begin(), inTurn.end(), seat.Player) != inTurn.end();
      view[QStringLiteral("color")] = ForQml(seat.Color);
      if (seat.Points) view[QStringLiteral("points")] = qlonglong(*seat.Points);
      if (seat.HasWallet) view[QStringLiteral("points")] = qlonglong(Get<profile::UserSessionData>().Chips);
      view[QStringLiteral("of")] = qlonglong(seat.Of);
      view[QStringLiteral("picture")] = ForQml(seat.PointsPicture);
      view[QStringLiteral("won")] = qlonglong(seat.Won);
      view[QStringLiteral("held")] = seat.Held;
      view[QStringLiteral("heldPicture")] = ForQml(seat.HeldPicture);
      view[QStringLiteral("mark")] = ForQml(seat.Mark);
      view[QStringLiteral("deed")] = ForQml(seat.Deed);
      view[QStringLiteral("deedColor")] = ForQml(seat.DeedColor);
      m_bubbles.ShowAt(view, seat.Player);
    }
    m_seats.append(view);
  }
}

// The clock starts when the portal says so, though the picture may reach that turn a moment later.
void TableController::StartClock(const TurnFacts& turn) {
  const double ends = engine::Loop::Current().RealTime() + turn.Seconds;
  // What is left of a turn may be told once more, in whole seconds. It gets no shorter by that.
  const bool isSame = turn.Players == m_clocked.Players && std::abs(ends - m_clockEnds) < 1.5;
  m_clockSeconds = isSame ? std::max(m_clockSeconds, turn.Seconds) : turn.Seconds;
  m_clocked = turn;
  m_clockEnds = ends;
  m_isClockNew = true;
}

// A turn that began while the device slept is heard of with all its seconds; only the table knows what is left.
engine::Routine TableController::ReadClock() {
  co_await engine::RealSeconds(SecondsToHearMissed);
  if (!IsInStep() || HasEnded()) co_return;
  if (const auto turn = Facts().Turn; turn.Seconds > 0 && !turn.MayPass) Enter();
}

void TableController::ShowClock(const TurnFacts& turn) {
  const bool isReached = turn == m_clocked;
  if (turn == m_shownTurn && !(m_isClockNew && isReached)) return;
  if (std::ranges::count(m_shownTurn.Players, Me()) > 0) m_summons.End();
  m_shownTurn = turn;
  m_isClockNew = false;
  m_ticking.Stop();
  ++m_turn;
  m_turnSeconds = m_clockSeconds;
  m_turnLeft = std::max(0.0, m_clockEnds - engine::Loop::Current().RealTime());
  const bool isMine = isReached && std::ranges::count(turn.Players, Me()) > 0;
  if (isMine && turn.Seconds > 0) m_ticking = Tick(m_turnLeft);
  if (!isMine || turn.MayPass || HasEnded() || IsLeaving()) return;  // it may be shown late
  m_summons.Call(m_turnLeft, [](int left) { return shell::MobileLocalization::Get("TABLE_YOUR_TURN"_text, left); });
}

engine::Routine TableController::Tick(double left) {
  co_await engine::RealSeconds(std::max(0.0, left - LastSeconds));
  for (int second = std::min(LastSeconds, int(left)); second > 0; --second) {
    Get<GenericAudioManager>().Play("tick");
    co_await engine::RealSeconds(1);
  }
}

QVariantMap TableController::Worded(Line line) const {
  if (line.key.empty()) return {};
  if (!line.Player.empty())
    line.values.insert(line.values.begin(), FaceOf(line.Player)[QStringLiteral("name")].toString().toStdString());
  return ForQml(line);
}

void TableController::Say(const Line& notice) {
  m_said = Worded(notice);
  ShowNotice();
}

void TableController::Announce(const Line& notice, double seconds) {
  m_announced = Worded(notice);
  m_isPassing = seconds < Forever;
  ShowNotice();
  m_announcing = EndAnnouncement(seconds);
}

engine::Routine TableController::EndAnnouncement(double seconds) {
  co_await engine::RealSeconds(seconds);
  m_announced.clear();
  ShowNotice();
}

void TableController::Play(const Cue& cue) {
  if (!cue.Sound.empty()) Get<GenericAudioManager>().Play(cue.Sound);
  if (!cue.Call.empty()) m_calls.Say(cue.Call);
  for (const auto& bubble : cue.Bubbles) m_bubbles.Say(bubble.Player, bubble.Says);
  // That all others have left is the only word on why one wins.
  if (!cue.Notice.key.empty() && !Get<GroupService>().currentGroup.concludable()) Announce(cue.Notice, SecondsToRead);
  for (const auto& player : cue.Shining) ++m_shines[player];
}

void TableController::SetPublic(bool isPublic) {
  if (!isPublic || m_isOpening) return;
  Set(m_isOpening, true);  // the switch shows it; whatever fails turns it back
  const auto back = [this] { Set(m_isOpening, false); };
  const auto open = [this, back] {
    group::ChangeOptionsRequest request;
    request.set_player_id(Me());
    request.set_group_id(TableId());
    request.add_options()->set_private_(false);
    Get<GroupService>().ChangeOptions(request,
                                      {this, [this, back](const engine::Result<group::ChangeOptionsResponse>& answer) {
                                         if (answer) return;
                                         back();
                                         shell::Toast(shell::WhyNot(answer, "ERROR_OTHER"_text), false);
                                       }});
  };
  shell::Ask({.title = "PUBLIC_TABLE"_text,
              .description = "PUBLIC_TABLE_QUESTION"_text,
              .decline = "NO"_text,
              .success = "YES"_text,
              .DeclineAction = {this, back},
              .SuccessAction = {this, open},
              .BackgroundCloseAction = {this, back}});
}

}  // namespace tables
