/*
 * Runs the trackers in a staged app and compares what arrives at the portal, or at the analytics
 * companies, with complete lists in order, so an extra or misplaced entry fails as well as a
 * missing one. Each story calls Start before it uses a tracker. Where the portal's actions are
 * checked, time must run first, since a player's action with an automatic source is sent a frame
 * after it is asked for.
 */
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "engine/doors/analytics.h"
#include "localportal/tracking/tracking.h"
#include "net/session_service.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"
#include "telemetry/start.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"
#include "telemetry/triggers/reconnect_analytics_tracker.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace telemetry {
namespace {

using namespace stage::literals;
using testing::ElementsAre;

// What has arrived at the backend, for example "feature.shop.open User BTN_Shop".
std::vector<std::string> Arrived(const localportal::Portal& portal) {
  std::vector<std::string> lines;
  for (const auto& action : localportal::TrackedActions(portal)) {
    // Whatever isn't User is written as Automatic, so Invalid would look the same in these lists.
    const bool isUser = action.trigger_type() == quillongames::events::application::TRIGGER_TYPE_USER;
    lines.push_back(action.action_name() + (isUser ? " User " : " Automatic ") + action.trigger());
  }
  return lines;
}

// The listener asks for its action during the press itself. Whether it or the tracker hears the
// press first makes no difference, because the source is read a frame later.
STORY(Actions, TapMakesOneActionThatNamesItsButton) {
  Start();
  auto& tracker = stage.Get<ActionTriggersTracker>();
  stage.Open<stage::ProbeController>();
  struct : engine::Owner {
  } screen;
  stage.Scenes().Named("ProbeScene")->Listen(&screen, "BTN_Probe", engine::Gesture::Kind::Press, [&](const auto&) {
    tracker.TrackTriggerWithAutoSource("feature.shop.open", TriggerType::User, R"({"from":"lobby"})");
  });
  stage.Click("BTN_Probe");
  stage.Run(0.1_s);
  tracker.TrackTriggerWithAutoSource("feature.shop.shown", TriggerType::Automatic);
  // The first action has cleared its source by now, so this one, with no press before it, arrives
  // without any.
  tracker.TrackTriggerWithAutoSource("feature.shop.close", TriggerType::User);
  // An action without a name is dropped: four are asked for and three arrive.
  tracker.TrackTriggerWithAutoSource("", TriggerType::User);
  stage.Run(0.1_s);
  EXPECT_THAT(Arrived(stage.Portal()), ElementsAre("feature.shop.open User BTN_Probe", "feature.shop.shown Automatic ",
                                                   "feature.shop.close User "));
  EXPECT_EQ(localportal::TrackedActions(stage.Portal()).front().meta(), R"({"from":"lobby"})");
}

STORY(Actions, FollowWhatTheScreensSayOfTheirSource) {
  Start();
  auto& tracker = stage.Get<ActionTriggersTracker>();
  const auto act = [&](const char* name) {
    tracker.TrackTriggerWithAutoSource(name, TriggerType::User);
    // Lets each action be sent and its source cleared before the next one is asked for.
    stage.Run(0.1_s);
  };
  tracker.SetTrigger("BTN_Reply");
  // Holds for one action: "inbox.close" leaves BTN_Reply in place, "message.open" uses it and
  // clears it, "message.close" has none.
  tracker.PersistLastSourceOneAction();
  act("inbox.close");
  act("message.open");
  act("message.close");
  tracker.SetTrigger("BTN_Next");
  // The forced action goes out without a source and doesn't touch BTN_Next, which "queued.close"
  // then takes.
  tracker.ForceNextTriggerToAuto();
  act("queued.open");
  act("queued.close");
  tracker.TrackTriggerWithManualSource("bet", "Autoplay button", TriggerType::User);
  // The manual way drops the given source of an automatic action; TrackTrigger below passes it on
  // as it is.
  tracker.TrackTriggerWithManualSource("bet", "Autoplay button", TriggerType::Automatic);
  tracker.TrackTrigger("purchase", "BTN_Buy", TriggerType::Automatic);
  stage.Run(0.1_s);
  EXPECT_THAT(Arrived(stage.Portal()),
              ElementsAre("inbox.close User BTN_Reply", "message.open User BTN_Reply", "message.close User ",
                          "queued.open Automatic ", "queued.close User BTN_Next", "bet User Autoplay button",
                          "bet Automatic ", "purchase Automatic BTN_Buy"));
}

// Two quick taps: the end of the first action must not take the second one's source away.
STORY(Actions, QuickTapsEachKeepTheirSource) {
  Start();
  auto& tracker = stage.Get<ActionTriggersTracker>();
  // Single frames put the second tap between the sending of the first action and its clearing. By
  // then two sources have been counted where "a" saw one, so BTN_B stays.
  const auto frame = [&] { stage.Run({1.0 / 60}); };
  tracker.SetTrigger("BTN_A");
  tracker.TrackTriggerWithAutoSource("a", TriggerType::User);
  frame();
  tracker.SetTrigger("BTN_B");
  tracker.TrackTriggerWithAutoSource("b", TriggerType::User);
  frame();
  // The first of these two frames sends "b"; the second lets its routine come to its end.
  frame();
  EXPECT_THAT(Arrived(stage.Portal()), ElementsAre("a User BTN_A", "b User BTN_B"));
}

STORY(ElapsedTime, TellsHowLongASignInAndItsStagesTook) {
  Start();
  auto& times = stage.Get<ElapsedTimeTrackingService>();
  // Tracking is still off, so nothing is noted, and the finish after switching on only warns.
  times.StartElapsedTime("too early");
  times.EnableTracking(true);
  times.FinishElapsedTime("too early");
  times.StartElapsedTime("login");
  stage.Run(2_s);
  times.StartElapsedTimeStage("login", "download");
  stage.Run(1_s);
  times.FinishElapsedTimeStage("login", "download");
  // Never begun, so it only warns; the list of stages below still has one entry.
  times.FinishElapsedTimeStage("login", "never started");
  EXPECT_THAT(times.CurrentElapsedTimeIds(), ElementsAre("login"));
  times.FinishElapsedTime("login");
  // The first finish removed the entry, so this one sends nothing and "load.finished.login"
  // arrives once.
  times.FinishElapsedTime("login");
  EXPECT_THAT(times.CurrentElapsedTimeIds(), ElementsAre());
  stage.Run(0.1_s);

  EXPECT_THAT(Arrived(stage.Portal()), ElementsAre("load.started.login Automatic ", "load.finished.login Automatic "));
  const auto meta = nlohmann::ordered_json::parse(localportal::TrackedActions(stage.Portal()).back().meta());
  // Two seconds before the stage and one within it make 3; the stage begins at 2 and ends at 3.
  EXPECT_NEAR(meta.at("elapsedSeconds").get<double>(), 3, 0.1);
  const auto& stages = meta.at("listElapsedTimeStageData");
  ASSERT_EQ(stages.size(), 1u);
  EXPECT_EQ(stages[0].at("stageId"), "download");
  EXPECT_NEAR(stages[0].at("initialSeconds").get<double>(), 2, 0.1);
  EXPECT_NEAR(stages[0].at("elapsedSeconds").get<double>(), 1, 0.1);
  EXPECT_NEAR(stages[0].at("finalSeconds").get<double>(), 3, 0.1);
}

STORY(Reconnect, TellsUnderWhichGameTheTableWasLostAndFound) {
  Start();
  auto& companies = stage.Get<engine::PlayEngineAnalytics>();
  auto& tracker = stage.Get<ReconnectAnalyticsTracker>();
  // No parent game is set yet; the event still goes out, with the text in the first expected line
  // where the id would be.
  tracker.LogEvent(ReconnectAnalyticsEvent::ConnectionLost);
  stage.Get<net::SessionService>().SetParentGameId("rummy");
  // 0 to 8 are the nine values of the enum, in the order of the expected lines.
  for (int event = 0; event <= 8; ++event) tracker.LogEvent(ReconnectAnalyticsEvent(event));
  const std::string rummy = " gameId=rummy";
  EXPECT_THAT(companies.Calls(),
              ElementsAre("CustomEvent connection_lost gameId=EMPTY EVENT DATA FOR gameId",
                          "CustomEvent connection_lost" + rummy, "CustomEvent connection_reconnecting" + rummy,
                          "CustomEvent connection_recovered" + rummy, "CustomEvent connection_recovered_failed" + rummy,
                          "CustomEvent match_started" + rummy, "CustomEvent match_ended" + rummy,
                          "CustomEvent match_player_left" + rummy, "CustomEvent refresh_recovered" + rummy,
                          "CustomEvent refresh_recovered_failed" + rummy));
}

STORY(SlotsBets, TellWhetherThePlayerOrTheMachineMadeThem) {
  Start();
  auto& slots = stage.Get<SlotsActionTriggerer>();
  // The spaces around the name are there to be trimmed: it must be tracked as "goldenpharaoh".
  slots.SetLobby({{7, " Golden Pharaoh ", false, 3}, {8, "Wild West", true, 0}});
  EXPECT_EQ(slots.GetSlotLevelUnlocked("7"), 3);
  EXPECT_EQ(slots.GetSlotLevelUnlocked("9"), -1);
  slots.UnLockMachine(7);
  EXPECT_TRUE(slots.Games()[0].IsOpen);

  slots.SetSlotOpened("7");
  slots.SpinStart();
  slots.AutoSpinToggle();
  // Of these three spins the first counts as the player's, with the auto button, and the other two
  // as automatic.
  for (int spin = 0; spin < 3; ++spin) slots.SpinStart();
  slots.SetFreeSpins(true);
  // A free spin leaves no line, so seven spins make six bets.
  slots.SpinStart();
  slots.SetFreeSpins(false);
  // Switching off and on again starts over: the next spin is the player's once more.
  slots.AutoSpinToggle();
  slots.AutoSpinToggle();
  slots.SpinStart();
  // The lobby doesn't list 9, hence "undefined"; auto spin is still running, hence Automatic.
  slots.SetSlotOpened("9");
  slots.SpinStart();
  stage.Run(0.1_s);
  const std::string bet = "game.slots.goldenpharaoh.bet ";
  EXPECT_THAT(Arrived(stage.Portal()),
              ElementsAre(bet + "User BTN_Spin", bet + "User BTN_AutoSpin", bet + "Automatic ", bet + "Automatic ",
                          bet + "User BTN_AutoSpin", "game.slots.undefined.bet Automatic "));
}

}  // namespace
}  // namespace telemetry
