#pragma once
#include "core/event_bus.h"
#include "quillongames/api/game/parcheesi/parcheesi.pb.h"

// What the portal pushes at a table of parcheesi, as events on the "f7n" bus, which logs them.
namespace parcheesi {

namespace wire = quillongames::api::game::parcheesi;
using core::GrpcEvent;

struct OnMatchCreated : GrpcEvent<wire::MatchCreatedEvent> {};
struct OnPlayerJoined : GrpcEvent<wire::PlayerJoinedEvent> {};
struct OnPlayerLeft : GrpcEvent<wire::PlayerLeftEvent> {};
struct OnMatchStarted : GrpcEvent<wire::MatchStartedEvent> {};
struct OnMatchEnded : GrpcEvent<wire::MatchEndedEvent> {};
struct OnTurnChanged : GrpcEvent<wire::TurnChangedEvent> {};
struct OnTurnTimedOut : GrpcEvent<wire::TurnTimedOutEvent> {};
struct OnTurnBlocked : GrpcEvent<wire::TurnBlockedEvent> {};
struct OnDicesRolled : GrpcEvent<wire::DicesRolledEvent> {};
struct OnPawnMoved : GrpcEvent<wire::PawnMovedEvent> {};
struct OnPawnRewarded : GrpcEvent<wire::PawnRewardedEvent> {};
struct OnPawnCaptured : GrpcEvent<wire::PawnCapturedEvent> {};
struct OnTripleDoublePenalized : GrpcEvent<wire::TripleDoublePenalizedEvent> {};
struct OnCashCharged : GrpcEvent<wire::CashChargedEvent> {};
struct OnCashPaid : GrpcEvent<wire::CashPaidEvent> {};
struct OnExtraTimeGiven : GrpcEvent<wire::ExtraTimeGivenEvent> {};
struct OnPlayerVotedForRematchEvent : GrpcEvent<wire::PlayerVotedForRematchEvent> {};
struct OnNextMatchVoteStartedEvent : GrpcEvent<wire::NextMatchVoteStartedEvent> {};
struct OnNextMatchVoteFinishedEvent : GrpcEvent<wire::NextMatchVoteFinishedEvent> {};

}  // namespace parcheesi
