#include "bingo/bingo_action_triggerer.h"

#include <algorithm>
#include <utility>

#include "bingo/bingo_client.h"
#include "bingo/bingo_events.h"
#include "engine/doors/crash_reports.h"
#include "rules/refusals.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace bingo {

using telemetry::TriggerType;

namespace {

using rules::refusals::Says, rules::refusals::TooFewChipsAtBingo, rules::refusals::OnlyForVips,
    rules::refusals::RoomIsFull, rules::refusals::AlreadyConnected;

}  // namespace

BingoActionTriggerer::BingoActionTriggerer() {
  auto& bus = Get<BingoBus>();
  const auto track = [this](const char* action, const std::string& source, TriggerType type = TriggerType::User) {
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(action, source, type);
  };
  bus.On<OnRoomsPopUpOpened>(this, [track](const auto& event) { track("game.bingo.room_lobby.open", event.source); });
  bus.On<OnRoomsPopUpClosed>(this, [track](const auto& event) { track("game.bingo.room_lobby.close", event.source); });
  bus.On<OnRoomOpened>(this, [track](const auto& event) { track("game.bingo.room.open", event.source); });
  bus.On<OnRoomClosed>(this, [this](const auto&) {
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("game.bingo.room.close", TriggerType::User);
  });
  bus.On<OnBingoTutorialStarted>(
      this, [track](const auto&) { track("game.bingo.tutorial.start", {}, TriggerType::Automatic); });
  bus.On<OnBingoTutorialSkipped>(this, [track](const auto& event) { track("game.bingo.tutorial.skip", event.source); });
  bus.On<OnBingoTutorialEnded>(this,
                               [track](const auto&) { track("game.bingo.tutorial.end", {}, TriggerType::Automatic); });
  bus.On<OnBingoLost>(this, [this](const OnBingoLost& end) {
    if (end.Why == OnBingoLost::Broken) Get<engine::CrashReports>().SetCustom("bingo.network.error", end.Reason);
  });
  // What is refused without a word to the player.
  const auto trackError = [](const std::string& reason) {
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("game.bingo.error.generic[" + reason + "]",
                                                                       TriggerType::Automatic);
  };
  bus.On<rules::bingo::Rejected>(this, [trackError](const rules::bingo::Rejected& told) {
    if (!Says(told.reason, TooFewChipsAtBingo, "Internal Server Error", "vote", "reputation", "quiet", "hide",
              OnlyForVips, AlreadyConnected))
      trackError(told.reason);
  });
  bus.On<rules::bingo::PurchaseRejected>(this, [trackError](const rules::bingo::PurchaseRejected& told) {
    if (!Says(told.reason, TooFewChipsAtBingo, "Internal Server Error", "quiet", "hide", RoomIsFull))
      trackError(told.reason);
  });
  // A purchase that nobody has announced is an order's.
  bus.On<OnManuallyPurchased>(this, [this](const OnManuallyPurchased& event) {
    m_isManualPurchase = true;
    m_lastManualPurchaseSource = event.source;
  });
  bus.On<rules::bingo::CardPurchased>(this, [this, track](const auto&) {
    const bool isManual = std::exchange(m_isManualPurchase, false);
    track("game.bingo.bet", isManual ? m_lastManualPurchaseSource : std::string(),
          isManual ? TriggerType::User : TriggerType::Automatic);
  });
}

}  // namespace bingo
