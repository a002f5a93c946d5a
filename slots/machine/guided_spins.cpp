#include "slots/machine/guided_spins.h"

#include <algorithm>

#include "core/event_bus.h"
#include "liveops/tutorial_service.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "quillongames/api/game/slots/slots.pb.h"

namespace slots {
namespace {

constexpr const char* Slots = "slots";
constexpr std::string_view Balance = "%CURRENT_BALANCE%", Experience = "%CURRENT_XP%";

bool Replace(std::string& text, std::string_view what, std::string_view with) {
  bool isThere = false;
  for (size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + with.size())) {
    text.replace(at, what.size(), with);
    isThere = true;
  }
  return isThere;
}

}  // namespace

void GuidedSpins::Begin(int32_t machine, int64_t chips, engine::Reply<bool> reply) {
  if (machine != Machine) return reply.Succeed(false);
  liveops::tutorial::StartRequest request;
  request.set_game_id(Slots);
  request.set_player_id(Get<net::SessionService>().UserId());
  m_before = m_chips = chips;
  Get<liveops::TutorialService>().Start(
      request, {this, [this, reply](const engine::Result<liveops::tutorial::StartResponse>& started) {
                  if (started)
                    for (const auto& step : started.Data.tutorial().steps()) {
                      quillongames::api::game::slots::SpinnedEvent spin;
                      if (step.UnpackTo(&spin)) m_spins.push_back(spin.meta());
                    }
                  std::ranges::reverse(m_spins);
                  m_isPending = Has();
                  reply.Succeed(m_isPending);
                }});
}

void GuidedSpins::Tell(engine::Reply<SpinSlot::Answer> reply) {
  if (m_spins.empty()) return reply.Fail(engine::Status::NotFound, "there is no guided spin left");
  auto spin = Read(m_spins.back(), m_chips);
  m_spins.pop_back();
  if (!spin) return reply.Fail(engine::Status::DataLoss, "a guided spin can't be read");
  m_chips = spin->CurrentBalance;
  reply.Succeed(std::move(*spin));
}

std::optional<SpinSlot::Answer> GuidedSpins::Read(std::string text, int64_t chips) {
  const bool knowsNoBalance = Replace(text, Balance, "0");
  Replace(text, Experience, "-1");
  SpinSlot::Answer spin;
  if (!core::FromJson(text, spin)) return std::nullopt;
  if (knowsNoBalance) spin.CurrentBalance = chips + spin.TotalWinAmount - Bet;
  return spin;
}

void GuidedSpins::Finish() {
  if (!std::exchange(m_isPending, false)) return;
  m_spins.clear();
  liveops::tutorial::FinishRequest request;
  request.set_game_id(Slots);
  request.set_player_id(Get<net::SessionService>().UserId());
  Get<liveops::TutorialService>().Finish(request);
}

void GuidedSpins::Forget() {
  m_isPending = false;
  m_spins.clear();
}

void GuidedSpins::Leave() {
  if (!std::exchange(m_isPending, false)) return;
  m_spins.clear();
  Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = m_before});
}

}  // namespace slots
