/*
 * Checks the tracking code from the configuration to the envelopes that arrive at the stage's
 * portal. The TESTs call plain functions, while the STORYs take services from a stage whose Play
 * doors record what the SDKs are told. Named events are checked at those doors, messages and
 * actions at the portal. What goes to the portal takes turns of the loop, so a story calls
 * stage.Run before it looks there.
 */
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "engine/doors/attribution.h"
#include "engine/preferences.h"
#include "localportal/tracking/tracking.h"
#include "net/session_service.h"
#include "quillongames/api/tracking/tracking.rpc.h"
#include "quillongames/events/veltrajuegos/game/events.pb.h"
#include "stage/sign_in.h"
#include "telemetry/start.h"
#include "telemetry/tracking/analytics_service.h"
#include "telemetry/tracking/tracking_client_analytics_sdk.h"
#include "telemetry/tracking/tracking_client_attribution.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/tracking/visit.h"
#include "telemetry/triggers/action.h"

namespace telemetry {
namespace {

using namespace stage::literals;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::Not;

// Keeps the portal's order, so that the stories can check the sequence and not just the presence
// of actions.
std::vector<std::string> ActionsAt(const localportal::Portal& portal) {
  std::vector<std::string> names;
  for (const auto& action : localportal::TrackedActions(portal)) names.push_back(action.action_name());
  return names;
}

// The first login entry gives 1 | 4 = 5, and the second with Everything is never reached. The
// entries with "no_event" and "Everyone" are dropped singly, while the rest of the list is still
// read.
TEST(TrackingConfig, FirstEntryOfAnEventCounts) {
  const auto config = TrackingConfigAsset::Read(R"({"trackingConfigs": [
    {"trackingEvent": "login", "trackingType": "AnalyticsSdk|Attribution"},
    {"trackingEvent": "login", "trackingType": "Everything"},
    {"trackingEvent": "no_event", "trackingType": "Everything"},
    {"trackingEvent": "heartbeat", "trackingType": "Everyone"}]})");
  ASSERT_TRUE(config);
  EXPECT_EQ(config->ClientsOf(TrackingEvents::login), 5);
  EXPECT_EQ(config->ClientsOf(TrackingEvents::heartbeat), std::nullopt);
  EXPECT_FALSE(TrackingConfigAsset::Read("no JSON"));
}

// Reports and companies know the events by these numbers and names.
TEST(TrackingEvents, KeepTheirNumbers) {
  // Samples from both ends and between: an event inserted without a number of its own would shift
  // those after it and show at the next sample.
  EXPECT_EQ(int(TrackingEvents::none), -1);
  EXPECT_EQ(int(TrackingEvents::bazaar_day0), 0);
  EXPECT_EQ(int(TrackingEvents::corvane_login_f7n), 43);
  EXPECT_EQ(int(TrackingEvents::SECOND_SESSION), 58);
  EXPECT_EQ(int(TrackingEvents::Chips100k), 79);
  EXPECT_EQ(int(TrackingEvents::feature__leaderboards__tutorial__skiptutorial), 93);
}

STORY(Tracking, NamedEventsReachTheCompaniesAndNothingBeforeTheStart) {
  auto& tracking = stage.Get<TrackingService>();
  auto& sdk = stage.Get<engine::PlayAppAnalytics>();
  auto& engineAnalytics = stage.Get<engine::PlayEngineAnalytics>();
  auto& attribution = stage.Get<engine::PlayAttribution>();
  // The client list is still empty, so this event is dropped and not kept for later.
  tracking.TrackEvent(TrackingEvents::login);
  EXPECT_THAT(engineAnalytics.Calls(), ElementsAre());

  tracking.Init();
  // Init itself makes calls at these two doors, which would spoil the exact lists below. Engine
  // analytics isn't cleared: without a sign-in its Init calls nothing, so its list also proves
  // that the earlier login didn't come late.
  sdk.ForgetCalls();
  attribution.ForgetCalls();
  // Covers both changes to a named event: double underscores turn into dots, and the empty value
  // of "a" is filled in. The parameters keep their order, "b" first.
  tracking.TrackEvent(TrackingEvents::feature__friends__tutorial__skiptutorial, {{"b", "1"}, {"a", ""}});
  const std::string event = "feature.friends.tutorial.skiptutorial b=1 a=EMPTY EVENT DATA FOR a";
  EXPECT_THAT(sdk.Calls(), ElementsAre(EndsWith(event)));
  EXPECT_THAT(engineAnalytics.Calls(), ElementsAre(EndsWith(event)));
  EXPECT_THAT(attribution.Calls(), ElementsAre(EndsWith(event)));
  stage.Run(0.1_s);
  // The portal's client doesn't override TrackEvent, so a named event makes no envelope even where
  // the flags include that client.
  EXPECT_THAT(localportal::TrackedEnvelopes(stage.Portal()), ElementsAre());
}

STORY(Tracking, EveryEventIsConfigured) {
  auto& tracking = stage.Get<TrackingService>();
  auto& engineAnalytics = stage.Get<engine::PlayEngineAnalytics>();
  tracking.Init();
  // From -1 to 93 there are 95 values. An event missing from the packed configuration, or listed
  // without EngineAnalytics, would lower the count.
  for (int event = -1; event <= 93; ++event) tracking.TrackEvent(TrackingEvents(event));
  EXPECT_EQ(engineAnalytics.Calls().size(), 95u);
}

STORY(Tracking, EventsPassTheAnalyticsSdkWhileItStarts) {
  auto& sdk = stage.Get<engine::PlayAppAnalytics>();
  // Holds back the answer, so the client stays in Starting until sdk.Answer below.
  sdk.HoldStart();
  std::vector<bool> outcomes;
  struct : engine::Owner {
  } listener;
  stage.Get<core::UiBus>().On<OnAnalyticsSdkInitialized>(
      &listener, [&](const OnAnalyticsSdkInitialized& event) { outcomes.push_back(event.Result); });
  auto& tracking = stage.Get<TrackingService>();
  tracking.Init();
  tracking.TrackEvent(TrackingEvents::login);
  EXPECT_THAT(sdk.Calls(), Not(Contains(testing::HasSubstr("login"))));
  // The other clients don't wait: engine analytics has no such state and takes the event at once.
  EXPECT_TRUE(stage.Get<engine::PlayEngineAnalytics>().WasAsked("CustomEvent login"));

  sdk.Answer(engine::Result<engine::Nothing>::Success({}));
  EXPECT_THAT(outcomes, ElementsAre(true));
  // The login from the waiting time isn't sent afterwards; only the one tracked below arrives.
  EXPECT_THAT(sdk.Calls(), Not(Contains(testing::HasSubstr("login"))));
  tracking.TrackEvent(TrackingEvents::login);
  EXPECT_THAT(sdk.Calls(), Contains(testing::HasSubstr("login")));
}

STORY(Tracking, EngineAnalyticsLearnThePlayerWithTheFirstEventAfterSignIn) {
  auto& engineAnalytics = stage.Get<engine::PlayEngineAnalytics>();
  auto& tracking = stage.Get<TrackingService>();
  tracking.Init();
  // Goes out without a user, as there is no token yet. After the sign-in the next event sets the
  // user before it is sent, and the third finds that already done, hence a single SetUser.
  tracking.TrackEvent(TrackingEvents::login);
  const std::string userId = SignIn(stage).UserId;
  tracking.TrackEvent(TrackingEvents::login);
  tracking.TrackEvent(TrackingEvents::login);
  EXPECT_THAT(engineAnalytics.Calls(),
              ElementsAre("CustomEvent login", "SetUser " + userId, "CustomEvent login", "CustomEvent login"));
}

STORY(Analytics, EnvelopeTellsWhoSendsItFromWhere) {
  stage.Get<engine::Device>().Pretend([](engine::DeviceFacts& facts) {
    facts.AppId = "com.veltra.app";
    facts.LanguageName = "Spanish";
    facts.RegionCode3 = "ESP";
    facts.RegionName = "Spain";
    facts.Address = "10.0.0.7";
  });
  // Given before Start, because TrackingService asks for the id in its Init and keeps the answer.
  stage.Get<engine::PlayAdvertisingId>().Given =
      engine::Result<engine::AdvertisingId::Answer>::Success({"ad-1", false});
  stage.Get<engine::PlayAttribution>().Install = "install-1";
  stage.Loop().SetUtc(engine::Loop::Wall(std::chrono::milliseconds(1614873909123)));
  Start();
  stage.Run(0.1_s);
  const std::string userId = SignIn(stage).UserId;
  const std::string session = stage.Get<net::SessionService>().SessionID();
  // The overload for messages, which goes to AnalyticsService without asking the configuration.
  stage.Get<TrackingService>().TrackEvent(Action("BTN_Home", "game.poker.match.close", TriggerType::User));
  stage.Run(0.1_s);

  ASSERT_EQ(localportal::TrackedEnvelopes(stage.Portal()).size(), 1u);
  const auto envelope = localportal::TrackedEnvelopes(stage.Portal()).front();
  // The clock was set to 1614873909123 ms, so 877 ms are left in this second for the short runs
  // before the event is made.
  EXPECT_EQ(envelope.client_timestamp().seconds(), 1614873909);
  EXPECT_EQ(envelope.sid(), session);
  EXPECT_EQ(envelope.account(), "veltrajuegos");
  const auto& context = envelope.context();
  EXPECT_EQ(context.app().id(), "com.veltra.app");
  EXPECT_EQ(context.device().id(), stage.Get<engine::Device>().Id());
  EXPECT_EQ(context.device().ad_id(), "ad-1");
  EXPECT_EQ(context.device().is_limited_ad_tracking(), "True");
  EXPECT_EQ(context.device().ua_id(), "install-1");
  EXPECT_EQ(context.device().language(), "Spanish");
  EXPECT_EQ(context.user().external_id(), userId);
  EXPECT_EQ(context.location().country() + " " + context.location().region(), "ESP Spain");
  EXPECT_EQ(context.network().provider() + " " + context.network().ip(), "ReachableViaLocalAreaNetwork 10.0.0.7");
  // Only the presence counts here; the envelope puts nothing into the economy.
  EXPECT_TRUE(context.has_economy());
  ASSERT_EQ(context.experiments_size(), 1);
  EXPECT_EQ(context.experiments(0).experiment_variant_id(), "ORGANIC");
  EXPECT_EQ(envelope.event().type_url(), "type.googleapis.com/quillongames.events.application.ActionTriggeredEvent");
  // The session id travels twice, in the envelope as sid and in the call's own entries.
  EXPECT_EQ(stage.Portal().Arrivals().back().Who.Entry("x-session-id"), session);
}

// Before the sign-in, over a line that is only being opened, and past a backend that stumbles.
STORY(Analytics, ArriveInOrderAlsoThoseFromBeforeTheStart) {
  auto& analytics = stage.Get<AnalyticsService>();
  // Tracked before Init. Unlike TrackingService, which drops named events then, AnalyticsService
  // keeps these and sends them ahead of the later ones.
  for (int i = 0; i < 3; ++i) analytics.Track(Action({}, "early" + std::to_string(i), TriggerType::Automatic));
  stage.Run(0.1_s);
  EXPECT_THAT(ActionsAt(stage.Portal()), ElementsAre());

  analytics.Init();
  for (int i = 0; i < 3; ++i) analytics.Track(Action({}, "late" + std::to_string(i), TriggerType::Automatic));
  stage.Run(0.1_s);
  EXPECT_THAT(ActionsAt(stage.Portal()), ElementsAre("early0", "early1", "early2", "late0", "late1", "late2"));
  // Nobody has signed in, so the calls go out without a session id or a token, yet they do go out.
  for (const auto& arrival : stage.Portal().Arrivals()) {
    EXPECT_EQ(arrival.Who.Entry("x-session-id"), "");
    EXPECT_EQ(arrival.Who.Token(), "");
  }

  // Fails a single call. "again" must be repeated before "last" is sent, or the two would arrive
  // the other way round.
  stage.Portal().Switches().Fail(rpc::Tracking::Track::Path, engine::Status::Unavailable, 1);
  analytics.Track(Action({}, "again", TriggerType::Automatic));
  analytics.Track(Action({}, "last", TriggerType::Automatic));
  stage.Run(1_s);
  const auto names = ActionsAt(stage.Portal());
  // The portal still lists the six earlier actions, so only the last two are compared.
  EXPECT_THAT(std::vector(names.end() - 2, names.end()), ElementsAre("again", "last"));
}

STORY(Analytics, GoOnAfterOneThatTheBackendRefuses) {
  auto& analytics = stage.Get<AnalyticsService>();
  analytics.Init();
  // A refusal, in contrast to Unavailable above, must not hold up the queue. Only "next" is
  // checked; what becomes of "refused" is left open.
  stage.Portal().Switches().Fail(rpc::Tracking::Track::Path, engine::Status::InvalidArgument, 1);
  analytics.Track(Action({}, "refused", TriggerType::Automatic));
  analytics.Track(Action({}, "next", TriggerType::Automatic));
  stage.Run(0.1_s);
  EXPECT_THAT(ActionsAt(stage.Portal()), testing::Contains("next"));
}

STORY(Analytics, GoOnPastOneThatIsNeverAnswered) {
  auto& analytics = stage.Get<AnalyticsService>();
  analytics.Init();
  stage.Portal().Switches().Silence(rpc::Tracking::Track::Path);
  analytics.Track(Action({}, "unanswered", TriggerType::Automatic));
  stage.Run(0.1_s);
  // Calls are answered again from here on, but the one already sent stays open and blocks "next"
  // until its wait runs out.
  stage.Portal().Switches().Silence(rpc::Tracking::Track::Path, false);
  analytics.Track(Action({}, "next", TriggerType::Automatic));
  // Runs just past the longest wait, since "next" can't be relied on to arrive earlier.
  stage.Run({AnalyticsService::LongestWait + 1});
  EXPECT_THAT(ActionsAt(stage.Portal()), testing::Contains("next"));
}

STORY(Visit, IsToldWhenItBeginsAndWhenItEnds) {
  using namespace quillongames::events::veltrajuegos::game;
  // Gives all visits since the story began, not just the new ones, so the expected lists grow.
  // UnpackTo succeeds only for the type that the Any holds, which leaves out envelopes of other
  // kinds.
  const auto told = [this] {
    stage.Run(0.1_s);
    std::vector<std::string> events;
    for (const auto& envelope : localportal::TrackedEnvelopes(stage.Portal())) {
      if (ClientConnectedEvent event; envelope.event().UnpackTo(&event))
        events.push_back(event.player_id() + " enters " + event.game_id());
      if (ClientDisconnectedEvent event; envelope.event().UnpackTo(&event))
        events.push_back(event.player_id() + " leaves " + event.game_id());
    }
    return events;
  };
  Start();
  stage.Run(0.1_s);
  const std::string me = SignIn(stage).UserId;
  std::optional<Visit> visit("minipoker");
  EXPECT_THAT(told(), ElementsAre(me + " enters minipoker"));
  // emplace destroys the old Visit before it makes the new one, so "leaves minipoker" comes before
  // "enters minislot".
  visit.emplace("minislot");
  EXPECT_THAT(told(), ElementsAre(me + " enters minipoker", me + " leaves minipoker", me + " enters minislot"));
  // Destroying the last Visit adds the fourth event.
  visit.reset();
  EXPECT_EQ(told().size(), 4u);
}

TEST(Action, MetaIsCutAtCharactersNotBytes) {
  const auto repeated = [](const std::string& text, int times) {
    std::string all;
    while (times-- > 0) all += text;
    return all;
  };
  EXPECT_EQ(CutMeta(std::string(7000, 'a')).size(), 7000u);
  EXPECT_EQ(CutMeta(std::string(7001, 'a')).size(), 7000u);
  // The limit counts UTF-16 units: "ñ" takes two bytes in UTF-8 but one unit, so 7000 of them
  // stay.
  EXPECT_EQ(CutMeta(repeated("ñ", 7001)), repeated("ñ", 7000));
  // 1 + 2 * 3500 is 7001 units. A cut at 7000 would split the last pair, so the whole character
  // goes and 6999 units remain.
  EXPECT_EQ(CutMeta("a" + repeated("🎲", 3500)), "a" + repeated("🎲", 3499));  // two units each
}

STORY(Attribution, HearsOfAnEventThatConcernsOnlyIt) {
  auto& attribution = stage.Get<engine::PlayAttribution>();
  // Called on the client itself, so neither the configuration nor TrackingService's Init plays a
  // part.
  stage.Get<TrackingClientAttribution>().TrackEvent(TrackingEvents::bingo_level_4);
  EXPECT_THAT(attribution.Calls(), ElementsAre(EndsWith("bingo_level_4")));
}

STORY(InstallTime, IsKeptFromTheFirstStart) {
  stage.Loop().SetUtc(engine::Loop::Wall(std::chrono::milliseconds(1614873909123)));
  Start();
  const auto first = stage.Get<engine::Preferences>().GetString("INSTALL_TIME");
  // Day, hour and minute are left open because the text is in the machine's own time zone; the
  // seconds and milliseconds don't depend on it.
  EXPECT_THAT(first, testing::MatchesRegex(R"(2021-03-0.T..:..:09\.123[+-]..:..)"));
  stage.Restart();
  // Two days later, so a value written anew at the second start would differ from the first.
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(48));
  Start();
  EXPECT_EQ(stage.Get<engine::Preferences>().GetString("INSTALL_TIME"), first);
}

}  // namespace
}  // namespace telemetry
