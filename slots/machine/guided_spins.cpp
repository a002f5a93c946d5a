#include "slots/machine/guided_spins.h"

#include <algorithm>

#include "core/event_bus.h"
#include "liveops/tutorial_service.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "quillongames/api/game/slots/slots.pb.h"
#include "shell/notices/toast.h"

namespace slots {
namespace {

using shell::operator""_text;

constexpr const char* Slots = "slots";
constexpr std::string_view Balance = "%CURRENT_BALANCE%", Experience = "%CURRENT_XP%";

void Replace(std::string& text, std::string_view what, std::string_view with) {
  for (size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + with.size()))
    text.replace(at, what.size(), with);
}

}  // namespace

void GuidedSpins::Begin(int32_t machine, engine::Reply<bool> reply) {
  if (machine != Machine) return reply.Succeed(false);
  liveops::tutorial::StartRequest request;
  request.set_game_id(Slots);
  request.set_player_id(Get<net::SessionService>().UserId());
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
  std::string text = std::move(m_spins.back());
  m_spins.pop_back();
  Replace(text, Balance, "0");  // others may pay or take meanwhile
  Replace(text, Experience, "-1");
  SpinSlot::Answer spin;
  if (!core::FromJson(text, spin)) return reply.Fail(engine::Status::DataLoss, "a guided spin can't be read");
  Pay(-Bet);
  reply.Succeed(std::move(spin));
}

void GuidedSpins::Pay(int64_t chips) {
  m_purse.Owe(-chips);
  Get<portal::Purse>().Spend(-chips);
}

void GuidedSpins::Finish() {
  if (!std::exchange(m_isPending, false)) return;
  m_spins.clear();
  liveops::tutorial::FinishRequest request;
  request.set_game_id(Slots);
  request.set_player_id(Get<net::SessionService>().UserId());
  const auto booked = [this](const engine::Result<liveops::tutorial::FinishResponse>& answer) {
    if (!answer) shell::Toast(shell::WhyNot(answer, "PRIZE_NOT_PAID"_text), false);  // they wait for the next visit
    answer ? void(m_purse.Take()) : m_purse.PayOut();
    Get<portal::Purse>().Read();
  };
  Get<liveops::TutorialService>().Finish(
      request, Get<portal::TrueBalance>().Heed<liveops::tutorial::FinishResponse>({this, booked}),
      net::Retry::GrowingLong());
}

void GuidedSpins::Forget() {
  m_isPending = false;
  m_spins.clear();
}

void GuidedSpins::Leave() {
  if (!std::exchange(m_isPending, false)) return;
  m_spins.clear();
  m_purse.PayOut();
}

}  // namespace slots
