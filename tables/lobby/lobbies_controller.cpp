#include "tables/lobby/lobbies_controller.h"

#include <QtCore/QRandomGenerator>

#include "core/navigation.h"
#include "core/table_lobby.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/lobby_events.h"
#include "profile/user_session_data.h"
#include "rules/refusals.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/texts/numbers.h"
#include "tables/chat/chat_controller.h"
#include "tables/frame/table_sounds.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/rooms_flow.h"
#include "tables/lobby/shared_data.h"
#include "tables/lobby/way_back.h"
#include "tables/popups/out_of_chips_popup_controller.h"
#include "tables/service/rooms_service.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

using core::SceneUtils;
using engine::Answer;
using engine::Nothing;
using engine::Reply;
using engine::Result;
using engine::Status;
using shell::ForQml;
using shell::operator""_text;
using telemetry::TriggerType;

namespace {

constexpr double BeforeOpenIsTold = 2;

int64_t Chips() { return engine::App::Current().Get<profile::UserSessionData>().Chips; }

}  // namespace

// ---- The screen

void LobbiesController::Awake() {
  auto& shared = Get<SharedData>();
  m_game = shared.Game();
  if (!m_game) return;
  m_rooms = engine::Scenes::FindIn<RoomsFlow>(InScene());
  Get<net::SessionService>().SetParentGameId(m_game->Id);
  const auto& looks = Get<portal::LobbyShortcutsVisualConfig>().GetShortcut(m_game->Type);
  m_title = ForQml(looks.gameTitle);
  m_picture = ForQml(looks.gamePicture);
  m_hasRooms = m_game->HasRooms;
  m_hasTutorial = !m_game->TutorialScene.empty();
  if (!m_game->Seatings.empty()) m_video.emplace(m_game->Id, m_game->Type, [this] { ShowCards(); });
  for (const auto& seating : m_game->Seatings)
    m_models.emplace_back(*m_game, &seating, ModeCard::Bets::Ranges, Chips());
  ShowCards();
  ListenToCards();
  ListenToPortal();
}

void LobbiesController::Start() {
  if (!m_game) return;
  const auto& shared = Get<SharedData>();
  Get<core::UiBus>().Send(portal::OnGameReady{m_game->Id});
  AwaitEndOfTable();
  m_reading = ReadPresets();
  if (!shared.Visit) TellOpened();
  rooms::ListRequest request;
  request.set_game_id(m_game->Id);
  Get<RoomsService>().List(request,
                           {this, [](const Result<rooms::ListResponse>& answer) {
                              if (answer)
                                Get<Entrance>().Rooms = {answer.Data.rooms().begin(), answer.Data.rooms().end()};
                            }});
}

void LobbiesController::ListenToCards() {
  OnSelect("BTN_Play", [this](int card) { QuickPlay(size_t(card)); });
  OnSelect("BTN_PlayFree", [this](int card) {
    if (m_video) m_video->Show([this, card](uint32_t stake) { QuickPlay(size_t(card), stake); });
  });
  OnSelect("BTN_Turn", [this](int card) {
    Set(m_turned, m_turned == card ? -1 : card);
    if (m_turned >= 0) Track(m_models[size_t(card)].ActionName("click"), "");
  });
  On("BTN_TurnBack", [this] { Set(m_turned, -1); });
  // Which option of which card: its number there, and ten for each card.
  const auto step = [this](int which, int by) {
    auto& card = m_models[size_t(which / 10)];
    const std::string option = card.Selectors()[size_t(which % 10)].Id;
    card.Step(option, by);
    ShowCards();
  };
  OnSelect("BTN_Next", [step](int which) { step(which, 1); });
  OnSelect("BTN_Previous", [step](int which) { step(which, -1); });
  On("BTN_Rooms", [this] { m_rooms->Launch(); });
  On("BTN_Tutorial", [this] {
    auto& navigation = Get<core::INavigationService>();
    if (!navigation.SceneExists(m_game->TutorialScene)) navigation.LoadScene(m_game->TutorialScene);
  });
  On("BTN_Again", [this] {
    if (m_isBroken) m_reading = ReadPresets();
  });
}

void LobbiesController::ListenToPortal() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnHomeClicked>(this, [this](const auto&) {
    if (ChatController::GoesIn()) return;
    if (m_isSearching && m_rooms && m_rooms->IsOpen()) {
      if (!Get<ManageScenes>().IsInGame()) StopSeating();  // else the table is about to be seen
      return;
    }
    if (!m_rooms || !m_rooms->GoBack()) Get<ManageScenes>().HomeButtonPressed();
  });
  bus.On<portal::OnSettingsClicked>(
      this, [](const auto&) { Get<core::INavigationService>().LoadScene(SceneUtils::SettingsScene); });
  bus.On<portal::OnBalanceUpdated>(this, [this](const auto&) {
    for (auto& card : m_models) card.SetChips(Chips());
    ShowCards();
  });
  bus.On<core::OnPlayerKickedEvent>(this, [this](const auto&) {
    Get<SharedData>().ReturnNowhere();
    if (m_rooms) m_rooms->Terminate();
  });
  bus.On<portal::OnTableJoined>(this, [this](const portal::OnTableJoined& joined) {
    const auto perhapsAt = joined.success ? std::string() : std::exchange(Get<Entrance>().PerhapsAt, {});
    if (!perhapsAt.empty()) m_seating = OfferReturn(perhapsAt);
  });
  bus.On<portal::OnGameClosed>(this, [this](const auto&) { m_seating.Stop(); });  // they want no other seat either
  bus.On<OnJoinInGameInvite>(this, [this](const OnJoinInGameInvite& invitation) {
    if (GameRecord::Find(invitation.GameId) == m_game) m_seating = AcceptInvitation(invitation);
  });
}

QVariantList LobbiesController::OptionsOf(const ModeCard& card) {
  QVariantList options;
  for (const auto& selector : card.Selectors())
    options.append(
        QVariantMap{{QStringLiteral("id"), ForQml(selector.Id)},
                    {QStringLiteral("value"), selector.Names.empty() ? QString::number(card.BetAmount())
                                                                     : ForQml(selector.Names[selector.Index])},
                    {QStringLiteral("isFirst"), selector.IsAtStart},
                    {QStringLiteral("isLast"), selector.IsAtEnd},
                    {QStringLiteral("counts"), card.Counts(selector)}});
  return options;
}

void LobbiesController::ShowCards() {
  QVariantList cards;
  bool hasOffered = false;  // gold is the first play that the player can pay
  for (size_t i = 0; i < m_models.size(); ++i) {
    const auto& card = m_models[i];
    const auto& seating = m_game->Seatings[i];
    const bool isOffered = !hasOffered && int64_t(card.BetAmount()) <= Chips();
    hasOffered |= isOffered;
    cards.append(QVariantMap{{QStringLiteral("name"), ForQml(seating.Name)},
                             {QStringLiteral("seats"), seating.Seats},
                             {QStringLiteral("hasTeams"), seating.HasTeams},
                             {QStringLiteral("isVip"), m_game->IsVip(card.BetAmount())},
                             {QStringLiteral("isOffered"), isOffered},
                             {QStringLiteral("lowest"), card.Interval().first},
                             {QStringLiteral("free"), m_video->Stake()},
                             {QStringLiteral("options"), OptionsOf(card)}});
  }
  Set(m_cards, cards);
}

// ---- What can be played

// The portal's bar as it belongs here, without the chat of the table or room before.
void LobbiesController::TidyBar() {
  auto& bus = Get<core::UiBus>();
  bus.Send(core::OnRoomClosed());
  bus.Send(portal::OnHideHUD{.hide = false});
  bus.Send(portal::OnHUDProfileVisibility{.alwaysVisible = true});
}

engine::Routine LobbiesController::AwaitEndOfTable() {
  co_await engine::When([this] { return !Get<engine::Scenes>().IsLoaded(m_game->Scene); });
  Set(m_isSeen, true);
}

engine::Routine LobbiesController::ReadPresets() {
  Set(m_isBroken, false);
  for (;;) {
    const auto answer = co_await engine::Ask(&GroupService::Presets, m_game->Id);
    if (answer) {
      Get<SharedData>().gamePresets = {answer.Data.presets().begin(), answer.Data.presets().end()};
      break;
    }
    if (!m_isBroken) {
      TellFailure(answer.Error);
      TidyBar();
    }
    Set(m_isBroken, true);
    co_await engine::RealSeconds(SecondsToNextTry);
  }
  Set(m_isBroken, false);
  Set(m_isReady, true);
  GoOn();
}

// Where the player was before.
void LobbiesController::GoOn() {
  auto& shared = Get<SharedData>();
  const auto room = shared.RoomToReturnTo();
  shared.ReturnNowhere();
  shared.IsSpectator = false;
  if (std::exchange(shared.WasLost, false)) Get<portal::Purse>().Read();
  const auto table = m_game->Reconnects ? Get<Entrance>().TableToReturnTo(m_game->Id) : std::optional<std::string>();
  if (!table && room && m_rooms) {
    Get<core::UiBus>().Send(core::OnRoomClosed());  // the one that the player was in; another may open at once
    m_rooms->Launch();
    if (!m_game->BetIn || room->private_()) m_rooms->GoToRoom(*room);
    return;
  }
  TidyBar();
  if (table && !Get<Entrance>().IsEntering()) m_seating = OfferReturn(*table);  // a friend may lead to another
}

// ---- To a seat

bool LobbiesController::CanAfford(int64_t bet) {
  if (Chips() >= bet) return true;
  Get<core::INavigationService>().LoadScene(SceneUtils::OutOfChipsPopupScene);
  return false;
}

void LobbiesController::ConfirmVip(VipConfirmationFrom from, TableCategory category, std::function<void()> confirmed) {
  if (category == TableCategory::Normal || !TakeVipConfirmation(from)) return confirmed();
  const auto most = shell::ToQuantityFormatStringNonZero(double(GetVipRange(category).second) / 1e6, 1);
  const auto millions = shell::MobileLocalization::Get("MILLIONS", most);
  const bool isFree = m_game->AccessTo != nullptr;  // stakes have no such limit
  AskFor({.title = "VIP_TABLES"_text,
          .description = isFree ? "CONFIRM_ENTER_DEAR_ROOM"_text
                                : shell::MobileLocalization::Get("CONFIRM_ENTER_VIP_ROOM", millions),
          .decline = "CANCEL",
          .success = "CONTINUE"_text},
         std::move(confirmed));
}

engine::Routine LobbiesController::AskFor(shell::QuestionModel consent, std::function<void()> given) {
  auto question = shell::Question(this, std::move(consent));
  const auto answer = co_await question;
  if (answer.Data == shell::PopupAnswer::Success) given();
}

std::optional<TableWish> LobbiesController::WishOf(const ModeCard& card) const {
  const auto* preset = m_game->PresetOf(card.Choice(), Get<SharedData>().gamePresets);
  if (preset) return TableWish{preset->id(), card.Price(), card.Options(), std::nullopt};
  TellFailure("There is no preset for this choice");
  return std::nullopt;
}

void LobbiesController::StopSeating() {
  m_seating.Stop();
  Get<Entrance>().Cancel();
  Get<SharedData>().ReturnNowhere();
  Set(m_isSearching, false);
}

void LobbiesController::QuickPlay(size_t index, uint32_t freeBet) {
  if (!m_isReady || m_isSearching || index >= m_models.size()) return;
  auto& card = m_models[index];
  card.SetFreeBet(freeBet);
  const auto wish = WishOf(card);
  card.SetFreeBet(0);
  if (!wish) return;
  Track(card.ActionName("play"), "");
  ConfirmVip(VipConfirmationFrom::QuickPlay, GetTableCategory(*m_game, wish->Bet), [this, wish] {
    m_afterShop.SitDown(wish->Bet, {}, [this, wish] {
      Track("quickplay", "BTN_Play");
      m_seating = FindSeat(*wish);
    });
  });
}

engine::Routine LobbiesController::FindSeat(TableWish wish) {
  Set(m_isSearching, true);
  for (bool isFirst : {true, false}) {
    const auto found = co_await engine::Ask(&Entrance::Find, wish, isFirst);
    if (!found && found.Code != Status::NotFound) co_return End(found.Error);
    if (found) {
      const auto joined = co_await engine::Ask(&Entrance::Join, found.Data.id(), Entrance::AnySeat);
      if (joined) co_return;
      const bool isTooDear = rules::refusals::Says(joined.Error, rules::refusals::TooFewChipsToSit);  // as any other is
      if (joined.MayHaveHappened || isTooDear) co_return End(joined.Error);
    }
    if (!m_game->AsksFirst) break;
    if (!isFirst) continue;

    // Nobody waits for company: the player may look for it in the rooms.
    co_await engine::Seconds(1.5 + QRandomGenerator::global()->generateDouble());
    Set(m_isSearching, false);
    const shell::QuestionModel model{.title = "QUICKPLAY_NO_TABLE"_text,
                                     .description = "QUICKPLAY_NO_TABLE_TEXT"_text,
                                     .decline = "VISIT_ROOMS"_text,
                                     .success = "CREATE_TABLE"_text};
    auto question = shell::Question(this, model);
    const auto answer = co_await question;
    if (answer.Data == shell::PopupAnswer::Decline) m_rooms->Launch();
    if (answer.Data != shell::PopupAnswer::Success) co_return;
    Set(m_isSearching, true);
  }
  m_seating = CreateAndJoin(wish, false);
}

engine::Routine LobbiesController::CreateAndJoin(TableWish wish, bool isPrivate) {
  Set(m_isSearching, true);
  const auto joined = co_await engine::Ask(&Entrance::JoinNew, wish, isPrivate);
  if (!joined) End(joined.Error);
}

engine::Routine LobbiesController::Enter(std::string table, int position, bool isSpectator) {
  Set(m_isSearching, true);
  auto& entrance = Get<Entrance>();
  const auto entered = co_await Answer<Nothing>([&](Reply<Nothing> reply) {
    isSpectator ? entrance.Watch(table, std::move(reply)) : entrance.Join(table, position, std::move(reply));
  });
  if (!entered) End(entered.Error);
}

void LobbiesController::End(const std::string& error) {
  Set(m_isSearching, false);
  Get<SharedData>().ReturnNowhere();
  TellFailure(error);
}

void LobbiesController::JoinTable(const std::string& table, int position, int64_t bet, const rooms::Room& room) {
  m_afterShop.SitDown(bet, table, [this, table, position, room] {
    Get<SharedData>().ReturnTo(room);
    m_seating = Enter(table, m_game->ClosesTables ? position : Entrance::AnySeat, false);
  });
}
void LobbiesController::WatchTable(const std::string& table, const rooms::Room& room) {
  Get<SharedData>().ReturnTo(room);
  m_seating = Enter(table, Entrance::AnySeat, true);
}
void LobbiesController::JoinTableDirectly(const std::string& table) {
  m_seating = Enter(table, Entrance::AnySeat, false);
}
void LobbiesController::CreateTable(const ModeCard& card, bool isPrivate, const rooms::Room& room) {
  auto wish = WishOf(card);
  if (!wish) return;
  wish->Room = room;
  m_afterShop.SitDown(wish->Bet, {}, [this, wish, isPrivate] {
    Get<SharedData>().ReturnTo(*wish->Room);
    m_seating = CreateAndJoin(*wish, isPrivate);
  });
}

void LobbiesController::SitDownIn(const rooms::Room& room) {
  const uint32_t bet = m_game->BetIn(room.name());
  const auto* preset = m_game->PresetOf({.Bet = bet}, Get<SharedData>().gamePresets);
  if (!preset || m_isSearching) return;
  m_afterShop.SitDown(bet, {}, [this, wish = TableWish{preset->id(), bet, {}, room}] {
    Get<SharedData>().ReturnTo(*wish.Room);
    m_seating = FindSeat(wish);
  });
}

// The match has gone on without the player, and may end while they think.
engine::Routine LobbiesController::OfferReturn(std::string table) {
  group::Group known;
  for (bool isWanted = Get<WayBack>().TakeWish(table);; isWanted = true) {
    Set(m_isSearching, true);
    auto located = co_await engine::Ask(&GroupService::Locate, table);
    Set(m_isSearching, false);
    while (!isWanted && !located && located.Code != Status::NotFound) {  // until there is a line
      co_await engine::RealSeconds(SecondsToNextTry);
      located = co_await engine::Ask(&GroupService::Locate, table);
    }
    if (located) known = located.Data.group();
    const bool isOver = Entrance::IsSeatGone(located);
    if (isOver && !isWanted) Get<Entrance>().TellEndOfMatch(table);
    if (isOver && isWanted) Get<Entrance>().LeaveForGood(table);
    if (isOver && isWanted) {  // without the player, whose chips may be others now
      co_await engine::Ask(&portal::Purse::Read);
      shell::Toast(m_game->ClosesTables ? "MATCH_ENDED"_text : Entrance::WhySeatIsLost(known), false);
    }
    if (!located && !isOver && isWanted) TellFailure(located.Error);
    const bool isOther = located && located.Data.group().game_id() != m_game->Id;
    if (!located || isOver || isOther || Get<Entrance>().IsEntering()) co_return;
    if (isWanted) break;
    const shell::QuestionModel model{.title = Entrance::HasMatchBegun(known) ? "RECONNECT"_text : "",
                                     .description = "RECONNECT_QUESTION"_text,
                                     .decline = "RECONNECT_LATER"_text,
                                     .success = "RECONNECT_GO"_text};
    auto question = shell::Question(this, model);
    const auto answer = co_await question;
    if (answer.Data != shell::PopupAnswer::Success) co_return;
  }
  m_seating = Enter(table, Entrance::AnySeat, false);
}

engine::Routine LobbiesController::AcceptInvitation(OnJoinInGameInvite invitation) {
  Set(m_isSearching, true);
  const auto joined = co_await engine::Ask(&Entrance::Join, invitation.GroupId, invitation.PlayerPosition);
  if (!joined) Set(m_isSearching, false);
  invitation.JoinError(joined.Error);
}

// ---- Statistics

void LobbiesController::Track(const std::string& what, const char* source) const {
  if (what.empty()) return;
  Get<telemetry::TrackingService>().TrackTrigger("game." + m_game->Id + "." + what, source, TriggerType::User);
}

engine::Routine LobbiesController::TellOpened() {
  co_await engine::Seconds(BeforeOpenIsTold);
  TellConnected();
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("feature.chat.created", TriggerType::Automatic);
}

void LobbiesController::TellConnected() {
  auto& visit = Get<SharedData>().Visit;
  if (visit) return;
  Track("open", "");
  visit.emplace(m_game->Id);
}

void LobbiesController::Destroyed() {
  if (!m_game) return;
  TellConnected();
  if (Get<ManageScenes>().IsInGame()) return;
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("game." + m_game->Id + ".close",
                                                                     TriggerType::Automatic);
  Get<SharedData>().Visit.reset();
}

}  // namespace tables
