// What the lobby decides, case by case.
#include <gmock/gmock.h>

#include "content/remote_service.h"
#include "core/storage/player_pref_service.h"
#include "engine/doors/analytics.h"
#include "engine/system.h"
#include "liveops/live_ops_service.h"
#include "localportal/content/bundle_store.h"
#include "login/klavion/klavion_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/last_played_row.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/liveops/purchaser.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "portal/lobby/the_lobby_provider.h"
#include "profile/user_session_data.h"
#include "stage/sign_in.h"
#include "storage/api/kvstore/v1/kvstore.rpc.h"

using namespace portal;
using namespace stage::literals;
using liveops_api::LobbyElement;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

struct LobbyRules : LobbyStory, engine::Owner {
  shell::Callback<> Tell(std::string what) {
    return {this, [this, what] { Told.push_back(what); }};
  }
  // An operation in protobuf's text form.
  static std::shared_ptr<const liveops_api::Operation> Operation(const std::string& text) {
    auto operation = std::make_shared<liveops_api::Operation>();
    if (!google::protobuf::TextFormat::ParseFromString(text, operation.get())) throw std::runtime_error(text);
    return operation;
  }
  // The queue of a decision point that holds these.
  ClientLiveopsController Queue(const std::vector<std::string>& operations) {
    liveops_api::Liveops content;
    auto& entry = *content.add_ops();
    entry.set_key("Here");
    for (const auto& text : operations) *entry.mutable_value()->add_operations() = *Operation(text);
    stage.Get<liveops::LiveOpsService>().SetLiveops({content});
    return ClientLiveopsController("Here");
  }
  // The slots platform's answer: IDs are 100 more than the machines' numbers.
  void OfferMachines(const std::vector<login::SlotsGame>& games, std::vector<login::FeaturedGamesEntry> featured = {}) {
    login::GetLobbyKlavionResponse answer;
    answer.Games = games;
    answer.FeaturedGames = std::move(featured);
    stage.Get<login::KlavionService>().LobbyResponse = answer;
  }
  std::vector<std::string> NamesOfTiles() {
    std::vector<std::string> names;
    for (auto* tile : Tiles()) names.push_back(tile->Data().Element->op().open_game().game().internal_id());
    return names;
  }
  std::vector<std::string> Told;
};

std::vector<std::string> IdsIn(const std::vector<LobbyElement>& elements) {
  std::vector<std::string> ids;
  for (const auto& element : elements) ids.push_back(element.op().open_game().game().internal_id());
  return ids;
}

}  // namespace

TEST_F(LobbyRules, ClosesGamesToAllButTheirTesters) {
  liveops_api::CustomLobby lobby;
  for (const char* id : {"rummy", "tute"})
    *lobby.add_set()->mutable_op() =
        *OperationToOpen(id[0] == 'r' ? liveops_api::GAME_TYPE_RUMMY : liveops_api::GAME_TYPE_TUTE, id);
  const auto apply = [&](const std::string& whitelist) {
    stage.Get<content::RemoteService>().SaveConfig(
        R"({"disabled_games": [{"game_type": "Rummy", "internal_id": "rummy"}],
            "enabled_games": [{"game_type": "Tute", "internal_id": "tute"}], "whitelist": [)" +
        whitelist + "]}");
    auto shown = lobby;
    stage.Get<TheLobbyProvider>().ApplyRemoteDisabledGames(shown);
    return shown;
  };
  const auto forAll = apply(R"("somebody")");
  EXPECT_EQ(forAll.set(0).badge(), liveops_api::LOBBY_ELEMENT_BADGE_COMING_SOON);
  EXPECT_FALSE(forAll.set(0).has_op());
  EXPECT_EQ(forAll.set(0).game().internal_id(), "rummy") << "it keeps its name and picture";
  EXPECT_EQ(forAll.set(1).badge(), lobby.set(1).badge());
  const auto forTesters = apply(R"("")");  // nobody has signed in, so the name is empty
  EXPECT_TRUE(forTesters.set(0).has_op());
  EXPECT_EQ(forTesters.set(1).badge(), liveops_api::LOBBY_ELEMENT_BADGE_ALPHA);
}

TEST_F(LobbyRules, PlaysTheFirstSlotMachineBeforeItShowsTheOthers) {
  Enter();
  Build("13");
  OfferMachines({{.ID = 107, .IsOpen = true, .Ordinal = 3, .GameId = 7},
                 {.ID = 113, .Ordinal = 1, .GameId = 13},
                 {.ID = 105, .IsOpen = true, .Ordinal = 3, .GameId = 5}},
                {{.BrandGameId = 105}, {.BrandGameId = 107}});
  const auto slots = Operation("show_lobby { custom_lobby { game_type: GAME_TYPE_SLOTS } }");
  TheLobby().OnOperationCallback(slots);
  stage.RunUntil([&] { return IsGameOpen(); });
  stage.Run(2_s);
  TheLobby().CloseCurrentGame();
  stage.Run(2_s);
  TheLobby().OnOperationCallback(slots);
  stage.Run(1_s);
  stage.Shot("machines");
  EXPECT_THAT(NamesOfTiles(),
              UnorderedElementsAre("5", "5", "13", "7", "7"));  // those of the day stand among the others too
  EXPECT_TRUE(stage.Find("FEATURED_SHORCUT_Slots_5"));

  Send(OnMachineUnlocked{"13", liveops_api::GAME_TYPE_SLOTS});
  stage.Run(1_s);
  for (auto* tile : Tiles()) EXPECT_NE(tile->Data().Element->badge(), liveops_api::LOBBY_ELEMENT_BADGE_LOCKED);
}

TEST_F(LobbyRules, RemembersWhatWasPlayedLast) {
  auto& user = stage.Get<profile::UserSessionData>();
  std::vector<LobbyElement> row;
  AddLastPlayedGames(row);
  EXPECT_THAT(IdsIn(row), ElementsAre("Ballomar", "rummy", "parcheesi"));  // a newcomer's

  user.SetGamePlayed("GAME_TYPE_BELOTE", "belote", false);  // never written so
  user.SetGamePlayed("GAME_TYPE_Belote", "belote", false);
  user.SetGamePlayed("Slots", "7", false);
  OfferMachines({{.ID = 108, .GameId = 8}});
  row.resize(1);
  AddLastPlayedGames(row);
  EXPECT_THAT(IdsIn(row), ElementsAre("Ballomar", "belote", "rummy", "parcheesi"));
}

// On a new device they may come later than the lobby.
TEST_F(LobbyRules, LeavesTheGamesOfTheAccountAloneUntilTheyAreHere) {
  const std::string read = rpc::KVStore::BatchGetPublicPairs::Path;
  stage::SignIn(stage);
  auto& preferences = stage.Get<core::PlayerPrefService>();
  stage.RunUntil([&] { return preferences.IsComplete(); });
  stage.Get<profile::UserSessionData>().SetGamePlayed("Tute", "tute", true);
  stage.Run(0.1_s);

  stage.Portal().Switches().Delay(read, 2);
  preferences.DeleteKey(core::PlayerPrefUtils::LastPlayedGamesKey);  // from this device
  stage::SignIn(stage);
  std::vector<LobbyElement> row;
  AddLastPlayedGames(row);
  EXPECT_THAT(IdsIn(row), ElementsAre("Ballomar", "rummy", "parcheesi"));
  stage.Run(3_s);
  row.clear();
  AddLastPlayedGames(row);
  EXPECT_THAT(IdsIn(row), ElementsAre("tute"));
}

TEST_F(LobbyRules, RunsAQueueToItsEnd) {
  const auto queue = Queue({"nop {}", "show_lobby {}", "show_deep_link {}"});
  queue.PauseOperations();
  queue.RunOperations(Tell("paused"));
  EXPECT_EQ(queue.GetNotShownOperationsCount(), 3);
  queue.Point()->ResumeOperations();
  queue.RunOperations(Tell("done"));
  stage.Run(0.5_s);
  EXPECT_THAT(Told, ElementsAre("paused", "done"));
  EXPECT_EQ(queue.GetNotShownOperationsCount(), 0);
  ClientLiveopsController("Nowhere").RunOperations(Tell("nowhere"));
  EXPECT_THAT(Told, Contains("nowhere"));
}

TEST_F(LobbyRules, CarriesOutWhatLiveOpsAsksFor) {
  struct Case {
    const char *Operation, *Shows, *Opens;
    bool GoesOn;
  };
  const Case cases[] = {
      {"open_url_link { url: 'https://veltra.test/news' }", "", "https://veltra.test/news", false},
      {"open_url_link { url: 'file:///etc/passwd' }", "", "", false},
      {"show_feature { feature_id: 'NoSuchScene' }", "NOT_OPEN_YET_TITLE", "", false},
      {"load_iap {}", "NOT_OPEN_YET_TITLE", "", false},
      {"refresh {}", "", "", false},
      {"nop {}", "", "", true},
      {"show_leaderboard {}", "", "", true},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.Operation);
    stage.Restart();
    Told.clear();
    Queue({one.Operation}).RunOperations(Tell("done"));
    stage.Run(0.5_s);
    EXPECT_EQ(!Told.empty(), one.GoesOn);
    const auto& opened = stage.Get<engine::System>().Opened();
    EXPECT_EQ(opened.empty() ? "" : opened.front(), one.Opens);
    EXPECT_EQ(stage.IsOpen("QuestionScene"), *one.Shows != 0);
  }
}

namespace {

struct Purchaser : IMobilePurchaser {
  void BuyProductID(const ItemPricePoint& item) override { Bought.push_back(item.PricePoint.product_id()); }
  void FetchProductPriceLocalized(const std::string&, engine::Reply<std::string> price) override {
    price.Succeed("3,99 €");
  }
  std::vector<std::string> Bought;
};

}  // namespace

TEST_F(LobbyRules, OffersAgainWhatWasNotPaidHere) {
  auto& purchaser = static_cast<Purchaser&>(stage.App().Put<IMobilePurchaser>(std::make_unique<Purchaser>()));
  const auto queue =
      Queue({"show_popup { title: 'Offer' buttons { text: '{PRICE}' operation { purchase { product { "
             "price_point { product_id: 'chips' } } } } } }"});
  queue.RunOperations(Tell("done"));
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("3,99 €"));
  Send(shell::OnIAPResult{});  // of something else
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("3,99 €"));
  EXPECT_THAT(Told, IsEmpty());

  stage.Click("BTN_Success");
  EXPECT_THAT(purchaser.Bought, ElementsAre("chips"));
  Send(shell::OnIAPResult{.success = true, .chips = 5000});
  stage.RunUntil([&] { return stage.IsOpen("RewardScene"); });
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("5.000"));
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_THAT(Told, ElementsAre("done"));
}

TEST_F(LobbyRules, LeadsToFriends) {
  Enter();
  bool isInstalled = true;
  float size = 0;
  const auto unknown = OperationToOpen(liveops_api::GAME_TYPE_TOMBOLA, "x");
  Send(OnCheckGameInstalled{{unknown, &unknown->open_game()}, {this, [&](bool is, float megabytes) {
                                                                 isInstalled = is;
                                                                 size = megabytes;
                                                               }}});
  EXPECT_FALSE(isInstalled);
  EXPECT_EQ(size, 5);

  Build("Ballomar");
  Build("rummy");
  const auto go = [&](liveops_api::GameType type, const std::string& id) {
    const auto target = OperationToOpen(type, id);
    Send(OnChangeGameRequested{{target, &target->open_game()}, "table", {}, Tell(id)});
    stage.Run(3_s);
    return TheLobby().CurrentGame()->game().internal_id();
  };
  EXPECT_EQ(go(liveops_api::GAME_TYPE_BINGO, "Ballomar"), "Ballomar");
  EXPECT_EQ(go(liveops_api::GAME_TYPE_BINGO, "Ballomar"), "Ballomar");
  EXPECT_EQ(go(liveops_api::GAME_TYPE_RUMMY, "rummy"), "rummy");
  EXPECT_THAT(Told, ElementsAre("Ballomar", "Ballomar", "rummy"));
  EXPECT_TRUE(IsGameOpen());

  std::vector<std::string> tables;
  stage.Get<core::UiBus>().On<OnTableJoined>(this, [&](const auto&) { tables.push_back("none"); });
  stage.Get<core::UiBus>().On<OnChangeTableRequested>(this, [&](const auto& to) { tables.push_back(to.groupId); });
  Send(OnEnterTableRequested{"rummy", ""});
  Send(OnEnterTableRequested{"rummy", "t1"});
  EXPECT_THAT(tables, ElementsAre("none", "t1"));
}

// It takes its time, and the player begins something else.
TEST_F(LobbyRules, OpensNoFriendsGameOverWhatWasBegunWhileItCame) {
  Enter();
  Build("Ballomar");
  auto& game = Build("rummy", {"lucky_fair"});
  content::ContentLobby family;
  family.bundles = {"machines_sounds_common"};
  game.lobbyDependency = std::make_shared<content::ContentLobby>(family);
  game.content = content::AssetsContentGame::VideoBingos;
  Web.Slow(stage.Portal().Get<localportal::BundleStore>().AddressOf("lucky_fair"), 50'000);
  const auto target = OperationToOpen(liveops_api::GAME_TYPE_RUMMY, "rummy");
  int percent = 0;
  const auto follow = [&] {
    Send(OnChangeGameRequested{{target, &target->open_game()},
                               "table",
                               {this, [&](float part) { percent = int(part); }},
                               Tell("a friend's game")});
  };
  follow();
  stage.Run(1_s);
  TheLobby().OpenGame(OperationToOpen(liveops_api::GAME_TYPE_BINGO, "Ballomar")->open_game());
  ASSERT_TRUE(stage.RunUntil([&] { return GameLauncher::IsGameInstalled(target->open_game()); }, 60_s));
  stage.Run(5_s);
  EXPECT_THAT(Told, ElementsAre());
  EXPECT_EQ(TheLobby().CurrentGame()->game().internal_id(), "Ballomar");
  EXPECT_GT(percent, 0);
  follow();
  stage.Run(5_s);
  EXPECT_EQ(TheLobby().CurrentGame()->game().internal_id(), "rummy") << "the friend can still be followed";
}

TEST(GameLinks, NameEveryGame) {
  EXPECT_EQ(LinkToGame("rummy"),
            "veltrajuegos://open?deep_link_value=veltrajuegos%3A%2F%2Flink%3Fplay%3DRummy%26subGame%3Drummy");
  EXPECT_THAT(LinkToGame("slots"), testing::HasSubstr("play%3DSlots%26subGame%3D13"));
  EXPECT_THAT(LinkToGame("games"), testing::HasSubstr("open%3Dhomelobby%26subLevel%3DOthers"));
  EXPECT_EQ(LinkToGame("https://veltra.test/?x"), "https://veltra.test/?x");
  for (int type = 1; type < liveops_api::GameType_ARRAYSIZE; ++type) {
    if (!liveops_api::GameType_IsValid(type)) continue;
    EXPECT_EQ(TypeNamed(TypeName(liveops_api::GameType(type))), type);
  }
}

// Whoever stays long on their first day is told of, once.
TEST_F(LobbyRules, MeasuresTheFirstDay) {
  const auto isToldAfter = [&](std::chrono::minutes time) {
    Enter();
    stage.Loop().SetUtc(stage.Loop().Utc() + time);
    stage.App().Quit();
    return stage.Get<engine::PlayEngineAnalytics>().WasAsked("CustomEvent first_session_20_minutes");
  };
  stage.Loop().SetUtc(std::chrono::sys_days(std::chrono::year(2027) / 3 / 1) + std::chrono::hours(9));
  EXPECT_TRUE(isToldAfter(std::chrono::minutes(25)));
  EXPECT_FALSE(isToldAfter(std::chrono::minutes(25)));
}
