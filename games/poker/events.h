/*
 * Gives each message that is pushed here an event type of its own, and each answer to a request a
 * short name. The events are empty structs over core::GrpcEvent, so they add nothing to it but a
 * distinct type for one wire message. The answers are plain aliases of engine::Result. A bet thus
 * has two sides: OnBetResponse is the answer to the request, OnBetEvent brings the bet itself.
 */
#pragma once
#include "core/event_bus.h"
#include "engine/result.h"
#include "quillongames/api/game/poker/poker.pb.h"

// What the portal pushes at a poker table, as events on the "f7n" bus, which logs them.
namespace poker {

namespace wire = quillongames::api::game::poker;
using core::GrpcEvent;

// Only the line itself ties a struct's name to its message: a copied line that keeps the old
// template argument still compiles and carries the wrong one.
struct OnMatchCreated : GrpcEvent<wire::MatchCreatedEvent> {};
struct OnMatchStarted : GrpcEvent<wire::MatchStartedEvent> {};
struct OnBetEvent : GrpcEvent<wire::BetEvent> {};
struct OnCallEvent : GrpcEvent<wire::CallEvent> {};
struct OnRaiseEvent : GrpcEvent<wire::RaiseEvent> {};
struct OnCheckEvent : GrpcEvent<wire::CheckEvent> {};
// The turn is a stage of the hand here, like the flop and the river. The player in turn has a
// separate event, OnPlayerInTurnChangedEvent.
struct OnTurnStartedEvent : GrpcEvent<wire::TurnStartedEvent> {};
struct OnRiverStartedEvent : GrpcEvent<wire::RiverStartedEvent> {};
struct OnFlopStartedEvent : GrpcEvent<wire::FlopStartedEvent> {};
struct OnFoldEvent : GrpcEvent<wire::FoldEvent> {};
struct OnTurnTimeoutEvent : GrpcEvent<wire::TurnTimeoutEvent> {};
struct OnPlayerCardDealtEvent : GrpcEvent<wire::PlayerCardDealtEvent> {};
struct OnBetRoundEndedEvent : GrpcEvent<wire::BetRoundEndedEvent> {};
struct OnMatchEndedEvent : GrpcEvent<wire::MatchEndedEvent> {};
struct OnPlayerInTurnChangedEvent : GrpcEvent<wire::PlayerInTurnChangedEvent> {};
struct OnBetRoundStartedEvent : GrpcEvent<wire::BetRoundStartedEvent> {};
struct OnPlayerCashChargedEvent : GrpcEvent<wire::PlayerCashChargedEvent> {};
struct OnPlayerSeatedEvent : GrpcEvent<wire::PlayerSeatedEvent> {};
struct OnPlayerLeftEvent : GrpcEvent<wire::PlayerLeftEvent> {};
struct OnShowdownStartedEvent : GrpcEvent<wire::ShowdownStartedEvent> {};
// The pushed side of showing a hand; the answer to the request is OnShowHandResponse, with the
// words the other way round.
struct OnHandShownEvent : GrpcEvent<wire::HandShownEvent> {};
struct OnHandHiddenEvent : GrpcEvent<wire::HandHiddenEvent> {};
struct OnHandRankChangedEvent : GrpcEvent<wire::HandRankChangedEvent> {};
struct OnPlayerBankRefilledEvent : GrpcEvent<wire::PlayerBankRefilledEvent> {};
struct OnPlayerCashPaidEvent : GrpcEvent<wire::PlayerCashPaidEvent> {};
struct OnPlayerKickedEvent : GrpcEvent<wire::PlayerKickedEvent> {};

// What it answers to a move: that it has arrived. What the move changes comes as an event.
using OnSnapshotResponse = engine::Result<wire::SnapshotResponse>;
using OnBetResponse = engine::Result<wire::BetResponse>;
using OnCallResponse = engine::Result<wire::CallResponse>;
using OnRaiseResponse = engine::Result<wire::RaiseResponse>;
using OnCheckResponse = engine::Result<wire::CheckResponse>;
using OnFoldResponse = engine::Result<wire::FoldResponse>;
using OnShowHandResponse = engine::Result<wire::ShowHandResponse>;
using OnHideHandResponse = engine::Result<wire::HideHandResponse>;

}  // namespace poker
