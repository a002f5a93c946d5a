/*
 * Gives each protobuf message of the game an event type of its own. The structs are empty: all
 * they carry comes from GrpcEvent with the message as its parameter, so fields are found in the
 * protobuf definition and not here. What sets two events apart is their type alone.
 */
#pragma once
#include "core/event_bus.h"
#include "quillongames/api/game/chinchon/chinchon.pb.h"

// What the portal pushes at a table of chinchón, as events on the "f7n" bus, which logs them.
namespace chinchon {

namespace wire = quillongames::api::game::chinchon;
using core::GrpcEvent;

struct OnMatchCreated : GrpcEvent<wire::MatchCreatedEvent> {};
struct OnMatchStarted : GrpcEvent<wire::MatchStartedEvent> {};
struct OnCardDealt : GrpcEvent<wire::CardDealtEvent> {};
struct OnBoardSetup : GrpcEvent<wire::BoardSetUpEvent> {};
struct OnDeckCardTook : GrpcEvent<wire::DeckCardTookEvent> {};
struct OnDiscardedCardTook : GrpcEvent<wire::DiscardedCardTookEvent> {};
struct OnCardDiscarded : GrpcEvent<wire::CardDiscardedEvent> {};
struct OnRoundClosed : GrpcEvent<wire::RoundClosedEvent> {};
struct OnRoundPlayerPlaysShown : GrpcEvent<wire::RoundPlayerPlaysShownEvent> {};
struct OnAfterRoundCardDiscarded : GrpcEvent<wire::AfterRoundCardDiscardedEvent> {};
struct OnTurnChanged : GrpcEvent<wire::TurnChangedEvent> {};
struct OnRoundEnded : GrpcEvent<wire::RoundEndedEvent> {};
struct OnMatchEnded : GrpcEvent<wire::MatchEndedEvent> {};
struct OnCashCharged : GrpcEvent<wire::CashChargedEvent> {};
struct OnCashPaid : GrpcEvent<wire::CashPaidEvent> {};
struct OnPlayerReturned : GrpcEvent<wire::PlayerReturnedEvent> {};
// From here on the names keep the word Event, and some add the game's name, so a struct's name
// can't be derived from its message by one rule; the template parameter tells which message it
// carries.
struct OnJoinedChinchonEvent : GrpcEvent<wire::JoinedEvent> {};
struct OnLeftChinchonEvent : GrpcEvent<wire::LeftEvent> {};
struct OnAFKEvent : GrpcEvent<wire::AFKEvent> {};
struct OnAFKCameBackEvent : GrpcEvent<wire::AFKCameBackEvent> {};
struct OnPlayerReadiedForNextRoundEvent : GrpcEvent<wire::PlayerReadiedForNextRoundEvent> {};
struct OnRoundStartedEvent : GrpcEvent<wire::RoundStartedEvent> {};
struct OnNextMatchVoteStartedEvent : GrpcEvent<wire::NextMatchVoteStartedEvent> {};
struct OnNextMatchVoteFinishedEvent : GrpcEvent<wire::NextMatchVoteFinishedEvent> {};
struct OnPlayerVotedForRematchEvent : GrpcEvent<wire::PlayerVotedForRematchEvent> {};

}  // namespace chinchon
