/*
 * Gives the messages pushed at a rummy table a C++ type each, by deriving an empty struct from
 * GrpcEvent around the protobuf message. Whoever handles an event can therefore pick it by type,
 * and what it carries is the wire message. Answers to the player's own calls are kept apart from
 * these: they are plain aliases of engine::Result around the response.
 */
#pragma once
#include "core/event_bus.h"
#include "engine/result.h"
#include "quillongames/api/game/rummy/rummy.pb.h"

// What the portal pushes at a table of rummy, as events on the "f7n" bus, which logs them.
namespace rummy {

namespace wire = quillongames::api::game::rummy;
using core::GrpcEvent;

// Derived structs and not aliases: each is a distinct type that can be declared ahead by its name
// alone, which an alias of a template cannot. A message new to the protocol needs a line of its
// own here.
struct OnMatchStartedEvent : GrpcEvent<wire::MatchStartedEvent> {};
struct OnRoundPreparedEvent : GrpcEvent<wire::RoundPreparedEvent> {};
struct OnRoundStartedEvent : GrpcEvent<wire::RoundStartedEvent> {};
struct OnHandDealtEvent : GrpcEvent<wire::HandDealtEvent> {};
struct OnTurnChangedEvent : GrpcEvent<wire::TurnChangedEvent> {};
struct OnPlayPerformedEvent : GrpcEvent<wire::PlayPerformedEvent> {};
struct OnDiscardedEvent : GrpcEvent<wire::DiscardedEvent> {};
struct OnDrawnFromDeckEvent : GrpcEvent<wire::DrawnFromDeckEvent> {};
struct OnDrawnFromPileEvent : GrpcEvent<wire::DrawnFromPileEvent> {};
struct OnDeckRestoredEvent : GrpcEvent<wire::DeckRestoredEvent> {};
struct OnRoundEndedEvent : GrpcEvent<wire::RoundEndedEvent> {};
struct OnMatchEndedEvent : GrpcEvent<wire::MatchEndedEvent> {};
struct OnTurnTimedOutEvent : GrpcEvent<wire::TurnTimedOutEvent> {};
// These four names leave out the ending that their wire messages have, so a search for
// PlayerJoinedEvent finds the message but not the uses of the struct.
struct OnPlayerJoined : GrpcEvent<wire::PlayerJoinedEvent> {};
struct OnPlayerLeft : GrpcEvent<wire::PlayerLeftEvent> {};
struct OnBalanceUpdated : GrpcEvent<wire::BalanceUpdatedEvent> {};
struct OnReturned : GrpcEvent<wire::ReturnedEvent> {};
struct OnAFKEvent : GrpcEvent<wire::AFKEvent> {};
struct OnAFKCameBackEvent : GrpcEvent<wire::AFKCameBackEvent> {};
struct OnPlayerReadiedForNextRoundEvent : GrpcEvent<wire::PlayerReadiedForNextRoundEvent> {};
struct OnPlayerVotedForRematchEvent : GrpcEvent<wire::PlayerVotedForRematchEvent> {};
struct OnNextMatchVoteStartedEvent : GrpcEvent<wire::NextMatchVoteStartedEvent> {};
struct OnNextMatchVoteFinishedEvent : GrpcEvent<wire::NextMatchVoteFinishedEvent> {};

// What it answers to a move: that it has arrived. What the move changes comes as an event.
using OnDrawFromDeckResponse = engine::Result<wire::DrawFromDeckResponse>;
using OnDrawFromPileResponse = engine::Result<wire::DrawFromPileResponse>;
using OnPlayResponse = engine::Result<wire::PlayResponse>;
using OnDiscardResponse = engine::Result<wire::DiscardResponse>;
using OnReturnResponse = engine::Result<wire::ReturnResponse>;
using OnReadyForNextRoundResponse = engine::Result<wire::ReadyForNextRoundResponse>;
using OnSubmitRematchVoteResponse = engine::Result<wire::SubmitRematchVoteResponse>;

}  // namespace rummy
