#include "portal/lobby/super_daily_bonus.h"

#include <QtCore/QDebug>

#include "engine/packed.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/popup/news.h"

namespace portal {

SuperDailyBonusSkinController::SuperDailyBonusSkinController() {
  core::FromJson(engine::Packed::Read("SuperDailyBonusSkins.json").Data, m_options);
}

std::string SuperDailyBonusSkinController::GetSkinByType(Skin type) const {
  const auto name = liveops::api::ShowSuperDailyBonus::Skin_Name(type);
  for (const auto& option : m_options)
    if (option.Type == name) return option.Skin;
  qWarning("[SuperDailyBonusSkinController]: No skin found for type '%s'", name.c_str());
  return {};
}

void SuperDailyBonusSkinController::Show(const liveops::SuperDailyBonus& offer) const {
  const auto scene = GetSkinByType(offer.Skin);
  if (!Get<engine::Scenes>().Knows(scene)) return;
  const auto prepare = [offer](engine::Scene& opened) {
    if (auto* screen = engine::Scenes::FindIn<ISuperDailyBonusController>(&opened)) screen->SetData(offer);
  };
  const auto isOld = [end = offer.EndsAt] { return end && engine::Loop::Current().Utc() >= *end; };
  Get<shell::News>().Show(this, scene, prepare,
                          {.Once = scene, .Untouched = 1, .When = TheLobbyController::IsAtHome, .IsOld = isOld});
}

}  // namespace portal
