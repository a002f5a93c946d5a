#pragma once
#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/reply.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace liveops {

namespace api = quillongames::api::liveops;

// A prize.
struct Resource {
  std::string Type = "chips";
  int64_t Value = 0;
};

// What all bonuses have: texts, and a button that claims the bonus.
struct Bonus {
  std::string Title, Subtitle;
  std::shared_ptr<const api::Button> CollectButton;  // null if there is none

  // Claims it. Fails at once where nothing can be claimed.
  void CollectBonus(engine::Reply<api::CallbackResponse> reply = {}) const;
};

// A prize wheel. The backend has drawn the prize already.
struct DailyBonus : Bonus {
  explicit DailyBonus(std::shared_ptr<const api::ShowRoulette> roulette);

  std::vector<Resource> PossiblePrizes;  // in the order of the wheel
  std::optional<Resource> WonPrize;
  std::shared_ptr<const api::ShowRoulette> ShowRoulette;
};

// A calendar of prizes, one a day.
struct ProgressiveDailyBonus : Bonus {
  explicit ProgressiveDailyBonus(const std::shared_ptr<const api::ShowProgressiveBonus>& calendar);

  std::vector<std::shared_ptr<const api::ProgressiveBonusStep>> Steps;
  // The day to collect next, from 0; -1 if there is none.
  int GetCurrentStep() const;
};

// A prize wheel whose spin is bought in the store.
struct SuperDailyBonus : DailyBonus {
  explicit SuperDailyBonus(const std::shared_ptr<const api::ShowSuperDailyBonus>& offer);

  quillongames::api::payment::PricePoint PricePoint;
  std::optional<std::chrono::sys_seconds> EndsAt;
  bool ItsLastChance = false;
  api::ShowSuperDailyBonus::Skin Skin = api::ShowSuperDailyBonus::SKIN_INVALID;
};

}  // namespace liveops
