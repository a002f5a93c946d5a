#include "tables/service/gambler.h"
#include "videobingo/match.h"
#include "videobingo/play.h"

namespace videobingo {
namespace {

// Plays match after match for the lowest bet, and buys every ball that is on offer.
struct Gambler : tables::Gambler {
  ~Gambler() override { EndLife(); }
  void Sit(engine::Reply<engine::Nothing> isThere) override {
    Machine.AskMachines({this, [this, isThere](const engine::Result<wire::GetMachinesResponse>& told) {
                           if (!told) return isThere.Fail(told);
                           if (told.Data.machines().empty() || !Seen.Open(told.Data.machines(0)))
                             throw std::runtime_error("no machine that can be played");
                           Id = told.Data.machines(0).id();
                           isThere.Succeed({});
                         }});
  }
  void Step(uint64_t whim, engine::Reply<int64_t> told) override { Go(whim, std::move(told)); }

  engine::Routine Go(uint64_t whim, engine::Reply<int64_t> told) {
    if (Seen.Offers()) {
      const uint32_t number = Seen.NextType() == wire::EXTRA_BALL_TYPE_LUCKY ? Seen.BestNumber() : 0;
      const int64_t price = Machine.Price();
      const auto ball = co_await Machine.Extra(price, number);
      if (!ball) co_return End(ball, Machine.IsBallInDoubt(), told);
      Seen.Take(ball.Data, *Seen.PlaceFor({}));
      See();
      co_return Tell(int64_t(ball.Data.won()), price, told);
    }
    if (IsOpen) {
      const auto end = co_await Machine.Collect();
      if (!end) co_return told.Fail(end);
      if (int64_t(end.Data.won()) != Won) throw std::runtime_error("what is collected was not told");
      qInfo("%s,%s,%lld,%lld", Id.c_str(), Machine.MatchId().c_str(), (long long)Won, (long long)Cost);
      IsOpen = false;
      co_return told.Succeed(0);
    }
    if (!Machine.HasMatch()) {
      const auto dealt = co_await Machine.Deal(Id, whim % 4 == 0);
      if (!dealt) co_return told.Fail(dealt);
      if (!Seen.Deal(dealt.Data.match())) throw std::runtime_error("cards that can't be shown");
    }
    constexpr int64_t bet = 5;
    if (!Machine.IsStartInDoubt()) {
      if (whim % 7 == 0) Seen.Turn(whim / 7 % 4);
      Seen.Begin(bet);
      Stake = bet * int64_t(Seen.CardsIn().size());
    }
    const auto start = co_await Machine.Start(bet, Seen.CardsIn());
    if (!start) co_return End(start, Machine.IsStartInDoubt(), told);
    IsOpen = true;
    Won = Cost = 0;
    Seen.Take(start.Data);
    See();
    Tell(int64_t(start.Data.won()), Stake, told);
  }

  // All that was told must be seen, and each bonus pattern brings its game.
  void See() {
    while (Seen.HasBall()) {
      Seen.Release();
      int games = 0;
      while (const auto gain = Seen.Next()) {
        games += gain->What == Match::Gain::Is::Records;
        games -= gain->What == Match::Gain::Is::Pattern && gain->Pattern.isBonus;
        Seen.Count(*gain);
      }
      if (games) throw std::runtime_error("a bonus game is missing");
    }
    const int64_t seen = Seen.Won();
    Seen.Settle();
    if (seen != Seen.Won()) throw std::runtime_error("not all that was won was seen");
  }
  void Tell(int64_t won, int64_t cost, const engine::Reply<int64_t>& told) {
    const int64_t news = won - std::exchange(Won, won);
    Cost += cost;
    told.Succeed(news - cost);
  }
  template <class T>
  static void End(const engine::Result<T>& answer, bool isInDoubt, const engine::Reply<int64_t>& told) {
    isInDoubt ? told.Fail(answer) : told.Succeed(0);
  }

  Play Machine;
  Match Seen;
  std::string Id;
  int64_t Won = 0, Cost = 0, Stake = 0;
  bool IsOpen = false;
};
const tables::Gambles<Gambler> gambles("videobingo");

}  // namespace
}  // namespace videobingo
