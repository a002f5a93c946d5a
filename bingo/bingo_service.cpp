#include "bingo/bingo_service.h"

#include "bingo/configuration.h"
#include "core/configuration/ferronide_core.h"
#include "engine/device.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "telemetry/tracking/tracking_service.h"

namespace bingo {

BingoService::BingoService() {
  auto& bus = Get<BingoBus>();
  bus.Feed(this, Rooms);
  bus.Feed(this, People);
  bus.On<rules::bingo::UserLoginProfile>(this, [](const rules::bingo::UserLoginProfile& told) {
    Get<core::UiBus>().Send(portal::OnBingoUserDataReady{.Level = told.profile.experience.level});
  });
  bus.On<OnBingoChanged>(this, [this](const auto&) { TellPortal(); });
}

void BingoService::Enter() {
  m_chips = m_level = m_points = -1;
  Rooms = {};
  const auto& session = Get<net::SessionService>();
  const auto configuration = Configuration::OfThisDevice();
  const auto& authentication = configuration.zentrel_sdk.gsconfig.authentication;
  Client.Enter({.Address = engine::App::Current().Setting("bingo", configuration.Url()),
                .Player = session.UserId(),
                .Token = session.Token(),
                .Device = Get<engine::Device>().Id(),
                .Partner = authentication.partner,
                .Computer = authentication.computerId,
                .Application = Get<core::FerronideCore>().GetConfiguration().androidAppId});
}

Entry BingoService::MayEnter(const std::string& room) const {
  const auto* listed = Rooms.Find(room);
  return listed ? bingo::MayEnter(Client.Account(), *listed) : Entry::Open;  // the server knows better
}

void BingoService::TellPortal() {
  const Account& account = Client.Account();
  const auto& level = account.User.experience;
  if (const int64_t before = m_chips; account.Chips() >= 0 && account.Chips() != before) {
    m_chips = account.Chips();
    if (before >= 0 && m_chips > before)
      Get<telemetry::TrackingService>().TrackEvent(
          telemetry::TrackingEvents::earn_virtual_currency,
          {{"total_value", std::to_string(m_chips - before)}, {"game_id", portal::GameIds::Bingo}});
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = m_chips});
  }
  if (level.level == m_level && level.points == m_points) return;
  m_level = level.level;
  m_points = level.points;
  Get<core::UiBus>().Send(
      portal::OnExperienceUpdated{.Level = m_level, .NormalizedProgress = float(account.Progress())});
}

}  // namespace bingo
