#include <utility>

#include "core/event_bus.h"
#include "table.h"

namespace {

constexpr int Others = 50;

struct OnBalanceUpdated {
  int64_t Balance = 0;
  bool IsDelta = false;
  FIELDS(Balance, IsDelta)
};
template <int>
struct OnSomethingElse {};

struct Observer : engine::Owner {
  int64_t Balance = 0;
  void Hear(const OnBalanceUpdated& event) { Balance += event.Balance; }
};

template <int... Numbers>
void ObserveOthers(core::UiBus& bus, engine::Owner& owner, std::integer_sequence<int, Numbers...>) {
  (bus.On<OnSomethingElse<Numbers>>(&owner, [](const auto&) { std::abort(); }), ...);
}

void SendOnBus(benchmark::State& state) {
  Observer observer;
  auto& bus = engine::App::Current().Get<core::UiBus>();
  ObserveOthers(bus, observer, std::make_integer_sequence<int, Others>());
  bus.On<OnBalanceUpdated>(&observer, [&](const OnBalanceUpdated& event) { observer.Hear(event); });
  for (auto _ : state) bus.Send(OnBalanceUpdated{.Balance = 500});
  benchmark::DoNotOptimize(observer.Balance);
}

void CallDirectly(benchmark::State& state) {
  Observer observer;
  auto& logger = engine::App::Current().Get<core::LoggerService>();
  for (auto _ : state) {
    const OnBalanceUpdated event{.Balance = 500};
    logger.LogEvent(
        "OnBalanceUpdated", "",
        "{\"Balance\":" + std::to_string(event.Balance) + ",\"IsDelta\":" + (event.IsDelta ? "true" : "false") + "}");
    observer.Hear(event);
  }
  benchmark::DoNotOptimize(observer.Balance);
}

}  // namespace

std::vector<Row> BusRows() {
  return {{.What = "one event on a bus with 50 observers of other types",
           .With = "a direct call of its observer and its log line",
           .Limit = 3,
           .Ours = SendOnBus,
           .Theirs = CallDirectly,
           .Runs = 50,
           .Times = 2000}};
}
