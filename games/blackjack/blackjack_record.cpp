#include "blackjack/play.h"
#include "tables/service/gambler.h"

namespace blackjack {
namespace {

struct Gambler : tables::Gambler {
  ~Gambler() override { EndLife(); }
  void Sit(engine::Reply<engine::Nothing> isThere) override {
    m_play.Ask({this, [this, isThere](const engine::Result<Configuration>& rules) {
                  if (!rules) return isThere.Fail(rules);
                  m_bets = rules.Data.available_bets();
                  isThere.Succeed({});
                }});
  }
  // Makes any move that it may, small bets more often than large ones.
  void Step(uint64_t whim, engine::Reply<int64_t> told) override {
    if (m_play.IsInDoubt()) {
      m_play.Look(std::move(told));
      return;
    }
    static constexpr const char* actions[] = {"SPLIT", "PAY_INSURANCE", "REJECT_INSURANCE", "DOUBLE",
                                              "HIT",   "STAND",         "SURRENDER",        "START"};
    size_t action = whim % std::size(actions);
    while (!m_play.MayDo(actions[action])) action = (action + 1) % std::size(actions);
    m_play.Do(actions[action], int64_t(m_bets[int(whim / 8 % 4)]), std::move(told));
  }
  Play m_play;
  google::protobuf::RepeatedField<uint64_t> m_bets;
};
const tables::Gambles<Gambler> gambles("blackjack");

}  // namespace
}  // namespace blackjack
