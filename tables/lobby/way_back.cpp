#include "tables/lobby/way_back.h"

#include "content/content_game_config.h"
#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "net/login_event.h"
#include "net/session_service.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/popup/news.h"
#include "shell/popup/question.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"
#include "tables/lobby/entrance.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"

namespace tables {

using shell::operator""_text;

namespace {

constexpr double SecondsToAim = 0.5;  // a finger may be on its way to what lies below
constexpr double LongestWay = 20;     // to the table; then it has come to nothing

const net::ReadsLogin offersWayBack([](const auto&, const auto&) { engine::App::Current().Get<WayBack>(); });

}  // namespace

WayBack::WayBack() {
  auto& bus = Get<core::UiBus>();
  bus.On<core::OnSessionFinished>(this, [this](const auto&) { Wait(); });
  bus.On<portal::OnGameOpened>(this, [this](const auto&) {
    if (m_offering.IsRunning()) Wait();
  });
  bus.On<core::OnLobbyInitialized>(this, [this](const auto&) {
    const auto* home = portal::TheLobbyController::Instance();
    if (home && home->CurrentGame()) return;  // a link has led on
    if (std::exchange(m_isDue, false)) m_offering = Offer();
  });
}

bool WayBack::TakeWish(const std::string& table) { return std::exchange(m_wish, {}) == table; }

// Until the player is at home again.
void WayBack::Wait() {
  m_offering.Stop();
  m_isDue = true;
}

engine::Routine WayBack::Offer() {
  const auto& preferences = Get<core::PlayerPrefService>();
  const shell::News::Pause first;  // neither gifts nor wheels come before the answer, however long the portal takes
  co_await engine::When([&] { return !preferences.IsReading(); }, core::PlayerPrefService::LongestReading);
  const auto* game = GameRecord::Find(preferences.GetString(Entrance::IN_GAME_FLAG_KEY));
  if (!game || !game->Reconnects) co_return;
  auto& entrance = Get<Entrance>();
  const auto table = entrance.LastTable();
  const auto located = co_await engine::Ask(&GroupService::Locate, table);
  if (Entrance::IsSeatGone(located)) co_return entrance.TellEndOfMatch(table);
  if (!located || !entrance.TableToReturnTo(game->Id)) co_return;

  const auto isFree = [&] {
    return Get<shell::SceneManagement>().OpenModulesCount() == 0 &&
           engine::Loop::Current().SecondsUntouched() >= SecondsToAim;
  };
  co_await engine::Until(isFree);
  portal::liveops_api::Game named;
  named.set_game_type(game->Type);
  const shell::QuestionModel model{
      .title = Entrance::HasMatchBegun(located.Data.group()) ? "RECONNECT"_text : "",
      .description = shell::MobileLocalization::Get("RECONNECT_HOME"_text, portal::NameOf(named)),
      .decline = "RECONNECT_LATER"_text,
      .success = "RECONNECT_GO"_text};
  auto question = shell::Question(this, model);
  const auto answer = co_await question;
  if (answer.Data == shell::PopupAnswer::Success) Return(*game, table);
}

void WayBack::Return(const GameRecord& game, const std::string& table) {
  m_offering.Stop();
  m_returning = StayCalm(game.Scene);
  m_wish = table;
  for (const auto& one : Get<content::ContentGameConfig>().games)
    if (one->gameType == game.Type)
      return Get<portal::OperationsConsumer>().ConsumeOperation(portal::OperationToOpen(game.Type, one->internalId));
}

// No gift lies over the way there: the player's turn may be running. At the table, the table sees to that.
engine::Routine WayBack::StayCalm(std::string scene) {
  const shell::News::Pause calm;
  const auto& scenes = Get<engine::Scenes>();
  const auto isThere = [&] { return scenes.IsLoaded(scene) && !scenes.IsLoaded(core::SceneUtils::LobbiesScene); };
  co_await engine::When(isThere, LongestWay);
}

}  // namespace tables
