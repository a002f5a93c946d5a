#include "diagnostics/tools/tester_commands.h"

#include <algorithm>

#include "core/navigation.h"
#include "diagnostics/tools/game_console.h"
#include "economy/offers/super_daily_bonus_controller.h"
#include "engine/ask.h"
#include "liveops/live_ops_service.h"
#include "liveops/ops_service.h"
#include "portal/lobby/hubs/toasts_controller.h"
#include "social/friends/recently_played_with.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/lobbies_controller.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/shared_data.h"

namespace diagnostics {
namespace {

using core::SceneUtils;

// Each can be left by its own buttons, or by the same command. The first of a row opens, and leads to the others.
const std::vector<std::vector<std::string>> Screens = {
    {SceneUtils::ServerErrorScene},
    {SceneUtils::DownloadSettingsScene},
    {SceneUtils::OpinionScene},
    {SceneUtils::FTUESelectFirstGameScene},
    {SceneUtils::FTUEHourlyBonusScene},
    {SceneUtils::FTUEAvatarScene},
    {SceneUtils::FTUELeaderboardsScene},
    {SceneUtils::FTUEFriendsScene},
    {"ExtendedCanvasScene"},
    {"SoloLoadingScene", "SoloMenuScene", "SoloTableScene"},
};

bool IsSame(const std::string& one, const std::string& other) {
  return QString::fromStdString(one).compare(QString::fromStdString(other), Qt::CaseInsensitive) == 0;
}

bool OpenOrClose(const std::string& name) {
  const auto found = std::ranges::find_if(Screens, [&](const auto& row) { return IsSame(row.front(), name); });
  if (found == Screens.end()) {
    std::string names;
    for (const auto& row : Screens) names += ' ' + row.front();
    qInfo("Screens to open:%s", names.c_str());
    return false;
  }
  auto& navigation = engine::App::Current().Get<core::INavigationService>();
  const auto isOpen = [&](const std::string& scene) { return navigation.SceneExists(scene); };
  if (std::ranges::none_of(*found, isOpen)) {
    navigation.LoadScene(found->front());
    return true;
  }
  for (const auto& scene : *found)
    if (isOpen(scene)) navigation.UnloadScene(scene);
  return true;
}

void LogLiveops() {
  const auto& content = engine::App::Current().Get<liveops::LiveOpsService>().OperationsByDecisionPoint();
  if (content.empty()) qInfo("[Liveops] Please try login first");
  for (const auto& [decisionPoint, operations] : content) {
    qInfo("[Liveops]     key: %s, value: %zu", decisionPoint.c_str(), operations.size());
    for (const auto& operation : operations)
      qInfo("        [Liveops] Operation: %s", operation->ShortDebugString().c_str());
  }
}

bool ChangeRecent(const std::string& how) {
  auto& recent = engine::App::Current().Get<social::RecentlyPlayedWith>();
  if (how == "clear") return recent.Clear(), true;
  if (how != "add") return false;
  const auto now = QString::number(engine::Loop::Current().Utc().time_since_epoch().count());
  recent.Add("test-" + now.toStdString(), "Test Player " + now.right(4).toStdString(), {});
  return true;
}

bool ShowProgress(const std::vector<std::string>& words) {
  bool isNumber = false;
  const int part = QString::fromStdString(words[1]).toInt(&isNumber);
  if (!isNumber || part < 0 || part > 100) return false;
  std::string text;
  for (size_t i = 2; i < words.size(); ++i) text += (i > 2 ? " " : "") + words[i];
  portal::ToastsController::ShowInstead(
      {.Text = text.empty() ? "Test" : text, .Picture = "gift", .Progress = part / 100.0, .Claimed = [] {
         qInfo("Claimed");
       }});
  return true;
}

bool ShowWheel(const std::string& name) {
  using Offer = liveops::api::ShowSuperDailyBonus;
  const std::pair<const char*, Offer::Skin> skins[] = {{"normal", Offer::SKIN_NORMAL},
                                                       {"valentines", Offer::SKIN_VALENTINES},
                                                       {"xmas", Offer::SKIN_XMAS},
                                                       {"easter", Offer::SKIN_EASTER}};
  const auto* skin = std::ranges::find_if(skins, [&](const auto& one) { return IsSame(one.first, name); });
  if (skin == std::end(skins)) return false;
  const auto offer = std::make_shared<Offer>();
  offer->set_skin(skin->second);
  offer->mutable_show_roulette()->set_winner_position(5);
  for (const int millions : {10, 5, 7, 8, 8, 7, 7, 6, 7, 5, 6, 7, 8, 8, 5})
    offer->mutable_show_roulette()->add_values()->mutable_economic_resource()->set_amount(millions * 1'000'000);
  engine::App::Current().Get<core::INavigationService>().Open<economy::SuperDailyBonusController>(
      {liveops::SuperDailyBonus(offer)});
  return true;
}

}  // namespace

void TesterCommands::Add(const char* name, const char* help, size_t words, std::function<bool(const Words&)> execute,
                         bool isRead) {
  Get<GameConsole>().AddCommand(this, {.Command = name,
                                       .HelpText = help,
                                       .ExecuteCommand =
                                           [words, execute = std::move(execute)](const Words& written) {
                                             if (written.size() < words)
                                               return GameConsoleErrors::WrongNumberOfArguments;
                                             return execute(written) ? GameConsoleErrors::Ok
                                                                     : GameConsoleErrors::ErrorWhileTryToExecuteCommand;
                                           },
                                       .CloseConsoleAfterSuccessExecution = !isRead});
}

void TesterCommands::Awake() {
  Add("open", "NAME: a screen that nothing else opens; again: closes it. Without a name: which there are", 1,
      [](const Words& words) { return OpenOrClose(words.size() > 1 ? words[1] : ""); });
  Add(
      "server", "The server's time, version, commit and host, every two seconds; again: no more", 1,
      [](const Words&) {
        auto& server = Get<liveops::OPSService>();
        server.IsOpen() ? server.StopStreams() : server.ServerInfo();
        return true;
      },
      true);
  Add(
      "liveops", "What the portal has put into the lobby: the operations of each moment", 1,
      [](const Words&) { return LogLiveops(), true; }, true);
  Add("join", "ID: sits down at a table of the game whose lobby is open", 2, [this](const Words& words) {
    m_joining = Join(words[1]);
    return true;
  });
  Add("recent", "add: somebody whom you have just played with; clear: nobody", 2,
      [](const Words& words) { return ChangeRecent(words[1]); });
  Add("toast", "50 TEXT: a notice with a bar; at 100 it has a button", 2, ShowProgress);
  Add("wheel", "normal, valentines, xmas or easter: the paid wheel, only to be looked at", 2,
      [](const Words& words) { return ShowWheel(words[1]); });
}

void TesterCommands::Destroyed() { Get<liveops::OPSService>().StopStreams(); }

engine::Routine TesterCommands::Join(std::string table) {
  const auto tell = [](const char* why) { Get<shell::IToasts>().ShowToast(why, false); };
  const auto isInLobbyOf = [](const std::string& game) {
    return Get<engine::Scenes>().FindComponent<tables::LobbiesController>() &&
           !Get<tables::ManageScenes>().IsInGame() && !Get<tables::Entrance>().IsEntering() &&
           Get<tables::SharedData>().GameID() == game;
  };
  const auto located = co_await engine::Ask(&tables::GroupService::Locate, table);
  if (!located) co_return tell(located.Code == engine::Status::NotFound ? "There is no such table" : "No answer");
  const std::string game = located.Data.group().game_id();
  if (!isInLobbyOf(game)) co_return tell(("Open the lobby of " + game + " first").c_str());
  const auto mayGo = co_await engine::Ask(&tables::Entrance::AskForOldSeat, table);
  if (mayGo.Data && isInLobbyOf(game)) Get<portal::ITableGames>().JoinTableDirectly(table);
}

}  // namespace diagnostics
