#include <gtest/gtest.h>

#include <cmath>

#include "engine/packed.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/machines.h"
#include "rules/slots_jackpots.h"
#include "rules/slots_picks.h"
#include "stage/stage.h"

using localportal::SlotMachine;

namespace {

struct Visit {
  SlotMachine& Machine;
  rules::Chance Chance{uint64_t(Machine.Id)};
  rules::slots::Jackpots Jackpots = rules::slots::Jackpots::Of(Machine.Rules);
  static constexpr int64_t Stake = 2'000;  // which unlocks them all

  // What a paid spin brings with all that follows from it, in whole stakes.
  double Spin() {
    const auto& rules = Machine.Rules;
    rules::slots::Series series;
    double lineBets = 0, jackpots = 0;
    bool isPaid = true;
    do {
      const auto outcome = rules.Spin(Chance, series);
      lineBets += double(outcome.Pays);
      if (outcome.IsBonusWon && !rules.Picks.empty()) lineBets += Pick();
      if (std::exchange(isPaid, false))
        for (const int64_t paid : Jackpots.Play(rules, Stake, outcome.Collected)) jackpots += double(paid);
    } while (series.Left);
    return lineBets / double(rules.Lines.size()) + jackpots / double(Stake);
  }
  double Pick() {
    auto game = rules::slots::PickingGame::Deal(Machine.Rules, Chance);
    double worth = 0;
    for (int box = 1; !game.IsOver(); box = box % game.Each + 1) {
      const rules::slots::PickingGame::Pick pick{game.Level(), box};
      EXPECT_TRUE(game.CanOpen(pick));
      worth += game.Worth(pick);
      game.Opened.push_back(pick);
      EXPECT_FALSE(game.CanOpen(pick));
    }
    return worth;
  }
};

}  // namespace

// A new machine is a file: this is what must hold for it.
TEST(SlotMachines, PayBackWhatTheyShould) {
  ASSERT_EQ(SlotMachine::All().size(), 3u);
  for (auto [id, machine] : SlotMachine::All()) {
    SCOPED_TRACE(machine.Name);
    const char* times = std::getenv("VELTRA_TIMES");
    const int spins = times ? std::atoi(times) : 100'000;
    Visit visit{machine};
    double paid = 0, squares = 0;
    for (int spin = 0; spin < spins; ++spin) {
      const double won = visit.Spin();
      paid += won;
      squares += won * won;
    }
    const double share = paid / spins, spread = std::sqrt((squares / spins - share * share) / spins);
    std::printf("%s: %d spins pay back %.2f %% ± %.2f\n", machine.Name.c_str(), spins, 100 * share, 100 * spread);
    EXPECT_GE(share, 0.94 - 2 * spread);
    EXPECT_LE(share, 0.96 + 2 * spread);
  }
}

// Of the 4 % that the machines keep, the jackpots for all give one back.
STORY(SlotsLevels, GiveLessThanTheMachinesKeep) {
  constexpr int64_t Staked = 100'000'000;
  const auto reached = stage.Portal().Get<localportal::SlotsLevels>().Add(1, Staked).Number;
  EXPECT_LT(localportal::SlotsLevels::BonusesFrom(1, reached), Staked * 3 / 100);
}

TEST(SlotMachines, AFileThatTellsNoMachineIsRefused) {
  const std::string good = engine::Packed::Read("machines/lucky_fair.json").Data;
  const auto with = [&](const std::string& what, const std::string& instead) {
    std::string text = good;
    return text.replace(text.find(what), what.size(), instead);
  };
  EXPECT_NO_THROW(SlotMachine::Read(good));
  EXPECT_ANY_THROW(SlotMachine::Read(with("\"Wild\": \"star\"", "\"Wild\": \"moon\"")));
  EXPECT_ANY_THROW(SlotMachine::Read(with("\"22222\"", "\"22223\"")));
  EXPECT_ANY_THROW(SlotMachine::Read(with("\"22222\"", "\"2222\"")));
  EXPECT_ANY_THROW(SlotMachine::Read(with("\"Slice\": 7", "\"Slice\": 8")));
}
