#include "slots/machine/play.h"
#include "tables/service/gambler.h"

namespace slots {
namespace {

constexpr int32_t LuckyFair = 464;

struct Gambler : tables::Gambler {
  ~Gambler() override { EndLife(); }
  void Sit(engine::Reply<engine::Nothing> isThere) override {
    m_play.Read(LuckyFair, {this, [isThere](const auto& told) { told ? isThere.Succeed({}) : isThere.Fail(told); }});
  }
  void Step(uint64_t whim, engine::Reply<int64_t> told) override {
    if (whim % 4 == 0) m_play.Bet(whim % 8 ? +1 : -1);
    const int64_t stake = State::StakeOf(m_play.Next());
    m_play.Spin({this, [told, stake](const engine::Result<SpinSlot::Answer>& outcome) {
                   if (outcome) return told.Succeed(outcome.Data.TotalWinAmount - stake);
                   Platform::IsInDoubt(outcome.Code) ? told.Fail(outcome) : told.Succeed(0);
                 }});
  }
  Play m_play;
};
const tables::Gambles<Gambler> gambles("slots");

}  // namespace
}  // namespace slots
