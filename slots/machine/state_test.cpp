#include "slots/machine/state.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "slots/machine/sounds.h"
#include "stage/stage.h"

using namespace slots;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(SlotState, OffersWhatTheHighestBalanceCouldPay) {
  State state;
  state.Bets = {10, 20, 50, 100};
  state.Take(GetSlotMachineInfo::Answer{.CurrentBalance = 500, .MaxPaylines = 9, .DefaultBetAmountIndex = 7});
  EXPECT_THAT(state.Offered(), ElementsAre(10, 20, 50));
  EXPECT_EQ(state.LineBet, 50) << "the default lies beyond the last";
  state.Bet(+1);
  EXPECT_EQ(state.LineBet, 10) << "after the highest comes the lowest";
  state.Bet(-1);
  EXPECT_EQ(state.LineBet, 50);

  const SpinSlot lost = state.Next();
  state.Take(lost, SpinSlot::Answer{.CurrentBalance = 50});
  EXPECT_THAT(state.Offered(), ElementsAre(10, 20, 50)) << "losing takes no bet away";
  state.Take(lost, SpinSlot::Answer{.CurrentBalance = 5000});
  EXPECT_EQ(state.Offered().size(), 4u);
  EXPECT_EQ(state.LineBet, 50);

  State poor;
  poor.Bets = {10, 20};
  poor.Take(GetSlotMachineInfo::Answer{.CurrentBalance = 80, .MaxPaylines = 9});
  EXPECT_THAT(poor.Offered(), ElementsAre(10));
}

TEST(SlotState, ASeriesKeepsItsBet) {
  State state;
  state.Take(GetSlotMachineInfo::Answer{.CurrentBalance = 5000, .MaxPaylines = 20});
  state.Bet(+2);
  const SpinSlot paid = state.Next();
  EXPECT_EQ(State::StakeOf(paid), 100);
  state.Take(paid, SpinSlot::Answer{.TotalWinAmount = 40, .CurrentBalance = 4940, .FreeSpinsWon = 2});
  state.Bet(-1);
  for (int spin = 0; spin < 2; ++spin) {
    const SpinSlot next = state.Next();
    EXPECT_EQ(next.spinType, SpinSlot::Free);
    EXPECT_EQ(next.amount, 5);
    EXPECT_EQ(State::StakeOf(next), 0);
    state.Take(next, SpinSlot::Answer{.TotalWinAmount = 30, .CurrentBalance = 5000});
  }
  state.Take(
      ProcessBonusLevelSelection::Answer{.AmountAddedToBalance = 500, .IsGameCompleted = true, .UpdatedBalance = 5500});
  EXPECT_EQ(state.SeriesWon, 40 + 60 + 500) << "with the spin that brought it, and its chests";
  EXPECT_EQ(state.Next().spinType, SpinSlot::Paid);
  EXPECT_EQ(state.Next().amount, 2);
}

TEST(SlotState, APickingGameGoesOnWhereItWasLeft) {
  Picks picks;
  picks.Take(StartBonusGame::Answer{7, {{1, 3, 0}, {2, 3, 2}}});
  EXPECT_EQ(picks.Level, 2);
  EXPECT_TRUE(picks.MayOpen(1));
  EXPECT_FALSE(picks.MayOpen(0));
  EXPECT_FALSE(picks.MayOpen(4));
  picks.Take(2, {.SelectionWinValue = 50, .TotalWinValue = 80, .RemainingSelections = 1});
  EXPECT_FALSE(picks.MayOpen(2));
  EXPECT_EQ(picks.Won, 80);
  picks.Take(2, {.SelectionWinValue = 50, .LevelPossibleSelections = {{1, 0, 9}, {2, 0, 50}, {3, 0, 5}}});
  EXPECT_TRUE(picks.MayOpen(1) && picks.MayOpen(3)) << "picks are left, though all values are told";
  picks.Take(3, {.SelectionWinValue = 5,
                 .TotalWinValue = 85,
                 .IsGameCompleted = true,
                 .LevelPossibleSelections = {{1, 0, 9}, {2, 0, 50}}});
  EXPECT_THAT(picks.Chests, ElementsAre(Picks::Chest{9, true}, Picks::Chest{50, false}, Picks::Chest{5, false}));

  picks.Take(StartBonusGame::Answer{8, {{3, 3, 1}, {2, 4, 2}}});
  EXPECT_EQ(picks.Level, 2) << "in any order";
  picks.Take(StartBonusGame::Answer{9, {}});
  EXPECT_EQ(picks.Level, 1);
  EXPECT_TRUE(picks.MayOpen(10)) << "nobody has told how many there are";
}

TEST(MachineSounds, AreFoundByMomentNameAndMode) {
  Look look;
  look.fxVolume = 0.5;
  look.sounds = {{.event = SoundEvent::ReelStopped, .file = "any", .volume = 0.8},
                 {.event = SoundEvent::ReelStopped, .file = "first", .ordinal = 0},
                 {.event = SoundEvent::Win, .spinMode = SoundEventMode::Default, .file = "calm"},
                 {.event = SoundEvent::Win, .file = "low", .setVolume = 0.2}};
  const auto files = [&](const Playing& now, SoundEvent event, std::optional<int> ordinal = {}) {
    std::vector<std::string> names;
    for (const auto& order : SoundsAt(look, now, event, {}, ordinal)) names.push_back(order.File);
    return names;
  };
  EXPECT_THAT(files({}, SoundEvent::ReelStopped, 0), ElementsAre("any", "first"));
  EXPECT_THAT(files({}, SoundEvent::ReelStopped, 3), ElementsAre("any"));
  EXPECT_THAT(files({.IsFree = true}, SoundEvent::Win), ElementsAre("low"));
  EXPECT_THAT(files({.IsMini = true}, SoundEvent::Win), IsEmpty());
  EXPECT_THAT(files({.IsHidden = true}, SoundEvent::Win), IsEmpty());
  EXPECT_DOUBLE_EQ(SoundsAt(look, {}, SoundEvent::ReelStopped)[0].Volume, 0.4);
  EXPECT_THAT(SoundsToStop(look, SoundEvent::Win), ElementsAre("calm")) << "what only changes a volume starts no clip";

  look.sounds = {{.file = "day", .background = true},
                 {.mode = SoundEventMode::FreeSpins, .file = "night", .background = true},
                 {.event = SoundEvent::BackgroundMusicTransition, .toMode = SoundEventMode::FreeSpins, .file = "dusk"}};
  using enum SoundEventMode;
  EXPECT_EQ(MusicOf(look, 0, Default, FreeSpins)->File, "dusk");
  EXPECT_EQ(MusicOf(look, 0, FreeSpins, FreeSpins)->File, "night");
  EXPECT_EQ(MusicOf(look, 0, FreeSpins, Turbo)->File, "day");
  EXPECT_FALSE(MusicOf(look, 1, Default, Default));
}

// Into free spins leads a piece of its own, and after it comes theirs; unless they have ended by then.
STORY(MachineMusic, GoesOverToThatOfFreeSpinsAndBack) {
  using namespace stage::literals;
  Look look;
  look.sounds = {{.file = "music-fair"},
                 {.mode = SoundEventMode::FreeSpins, .file = "music-freespins"},
                 {.event = SoundEvent::BackgroundMusicTransition,
                  .toMode = SoundEventMode::FreeSpins,
                  .file = "music-lounge",
                  .followedBy = "music-freespins",
                  .duration = 2}};
  MachineSounds sounds;
  sounds.Of = &look;
  const auto hears = [&](SoundEventMode mode) {
    sounds.Now.Mode = mode;
    sounds.Music();
    stage.Run(1_s);
    return stage.Get<engine::Sound>().Playing();
  };
  const auto Is = [](const char* piece) { return ElementsAre(testing::HasSubstr(piece)); };
  EXPECT_THAT(hears(SoundEventMode::Default), Is("music-fair"));
  EXPECT_THAT(hears(SoundEventMode::FreeSpins), Is("music-lounge"));
  EXPECT_THAT(hears(SoundEventMode::Default), Is("music-fair"));
  stage.Run(2_s);
  EXPECT_THAT(hears(SoundEventMode::Default), Is("music-fair")) << "nobody plays free spins any more";
  EXPECT_THAT(hears(SoundEventMode::FreeSpins), Is("music-lounge"));
  stage.Run(2_s);
  EXPECT_THAT(hears(SoundEventMode::FreeSpins), Is("music-freespins"));
}
