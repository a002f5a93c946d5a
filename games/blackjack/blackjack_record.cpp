#include "blackjack/play.h"
#include "tables/service/gambler.h"

namespace blackjack {
namespace {

struct Gambler : tables::Gambler {
  ~Gambler() override { EndLife(); }
  void Sit(engine::Reply<engine::Nothing> isThere) override {
    m_play.Do({}, 0, {this, [isThere](const auto& told) { told ? isThere.Succeed({}) : isThere.Fail(told); }});
  }
  void Step(uint64_t whim, engine::Reply<int64_t> told) override {
    const std::string action = m_play.MayDo("START") ? "START" : whim % 2 ? "HIT" : "STAND";
    m_play.Do(action, int64_t(50 + whim % 100 * 10), std::move(told));
  }
  Play m_play;
};
const tables::Gambles<Gambler> gambles("blackjack");

}  // namespace
}  // namespace blackjack
