#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "liveops/bonuses.h"

namespace portal {

// The controller of a screen that offers a spin for money after the daily bonus. The shop provides such screens.
class ISuperDailyBonusController {
 public:
  virtual ~ISuperDailyBonusController() = default;
  virtual void SetData(const liveops::SuperDailyBonus& offer) = 0;
};

// Which screen shows the offer at which time of the year, packed as SuperDailyBonusSkins.json.
class SuperDailyBonusSkinController : public engine::Service {
 public:
  using Skin = liveops::api::ShowSuperDailyBonus::Skin;

  SuperDailyBonusSkinController();
  // The first scene of that skin; empty if there is none.
  std::string GetSkinByType(Skin type) const;
  void Show(const liveops::SuperDailyBonus& offer) const;

 private:
  struct SDBSkinOption {
    std::string Type, Skin;  // "SKIN_XMAS", the scene
    FIELDS(Type, Skin)
  };
  std::vector<SDBSkinOption> m_options;
};

}  // namespace portal
