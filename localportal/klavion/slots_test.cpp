#include <gtest/gtest.h>

#include <cmath>

#include "engine/packed.h"
#include "localportal/klavion/machines.h"

using localportal::SlotMachine;

// A new machine is a file: this is what must hold for it.
TEST(SlotMachines, PayBackWhatTheyShould) {
  ASSERT_FALSE(SlotMachine::All().empty());
  for (const auto& [id, machine] : SlotMachine::All()) {
    SCOPED_TRACE(machine.Name);
    const double calculated = machine.Rules.PaysBack();
    std::printf("%s pays back %.2f %%\n", machine.Name.c_str(), 100 * calculated);
    EXPECT_GE(calculated, 0.94);
    EXPECT_LE(calculated, 0.96);

    // What is played is what was calculated.
    const char* times = std::getenv("VELTRA_TIMES");
    const int spins = times ? std::atoi(times) : 30'000;
    rules::Chance chance{uint64_t(id)};
    double paid = 0, squares = 0;
    for (int spin = 0; spin < spins; ++spin) {
      double won = 0;
      for (int left = 1; left > 0; --left) {
        const auto outcome = machine.Rules.Spin(chance);
        won += double(outcome.Pays) / double(machine.Rules.Lines.size());
        left += outcome.FreeSpins;
      }
      paid += won;
      squares += won * won;
    }
    const double share = paid / spins, spread = std::sqrt((squares / spins - share * share) / spins);
    std::printf("%d spins: %.2f %% ± %.2f\n", spins, 100 * share, 100 * spread);
    EXPECT_NEAR(share, calculated, 4 * spread);
  }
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
}
