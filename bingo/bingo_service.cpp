#include "bingo/bingo_service.h"

#include "bingo/configuration.h"
#include "core/configuration/ferronide_core.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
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
  // Chips that come from elsewhere. The bar has added them itself, and bingo may have told them before.
  const auto ask = [this](const auto&) { m_isAsking = Client.Ask(rules::bingo::MoneyUpdateRequest{}); };
  bus.On<rules::bingo::MoneyUpdate>(this, [this](const auto&) {
    if (std::exchange(m_isAsking, false)) m_chips = -1;
  });
  Get<core::UiBus>().On<portal::OnIAPRewardCollected>(this, ask);
  Get<core::UiBus>().On<portal::OnIAPRewardCollected>(this, [this](const auto&) {
    Client.TakeForVip();
    Client.Ask(rules::bingo::GetRooms{});
  });
  Get<core::UiBus>().On<portal::OnHourlyBonusCollectedFinished>(this, ask);
  TellAnalytics();
}

void BingoService::Exit() {
  Client.Exit();
  m_hasBeenSomewhere = false;
}

void BingoService::Enter() {
  m_chips = m_level = m_points = -1;
  m_isAsking = false;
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
  if (account.User.ID.empty()) return;  // there is no profile yet
  const auto& level = account.User.experience;
  if (const int64_t before = m_chips; account.Chips() >= 0 && account.Chips() != before) {
    m_chips = account.Chips();
    if (before >= 0 && m_chips > before)
      Get<telemetry::TrackingService>().TrackEvent(
          telemetry::TrackingEvents::earn_virtual_currency,
          {{"total_value", std::to_string(m_chips - before)}, {"game_id", portal::GameIds::Bingo}});
    // Chips that a ball has won are counted when it has rolled in.
    const bool isPrize = before >= 0 && m_chips > before && Client.Match().IsRunning() && !Client.Match().Cards.empty();
    Get<core::UiBus>().Send(
        portal::OnBalanceUpdated{.Balance = m_chips, .AnimInitialDelay = isPrize ? float(SecondsUntilSeen) : 0});
  }
  if (level.level == m_level && level.points == m_points) return;
  m_level = level.level;
  m_points = level.points;
  Get<core::UiBus>().Send(
      portal::OnExperienceUpdated{.Level = m_level, .NormalizedProgress = float(account.Progress())});
}

// How far a sign-in comes.
void BingoService::TellAnalytics() {
  const auto tell = [](const char* event, engine::TextPairs more = {}) {
    more.emplace(more.begin(), "userID", Get<net::SessionService>().UserId());
    Get<engine::EngineAnalytics>().CustomEvent(event, more);
  };
  const engine::TextPairs game = {{"gameID", portal::GameIds::Bingo}};
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoOpened>(this, [tell](const auto&) { tell("take-session-request"); });
  const auto hasProfile = [this, tell, game](const auto&) {
    if (Client.IsReady()) return;  // it only tells what has changed
    auto what = game;
    if (const auto& name = Client.Account().User.alias; !name.empty()) what.emplace_back("userName", name);
    Get<engine::EngineAnalytics>().SetUser(Get<net::SessionService>().UserId());
    tell("login-request", what);
  };
  bus.On<rules::bingo::UserLoginProfile>(this, hasProfile);
  bus.On<rules::bingo::GameLoginProfile>(this, hasProfile);
  bus.On<rules::bingo::BingoLoginProfile>(this, hasProfile);
  bus.On<OnBingoReady>(this, [tell, game](const auto&) { tell("login-success", game); });
  bus.On<rules::bingo::Joined>(this, [this, tell, game](const auto&) {
    if (!std::exchange(m_hasBeenSomewhere, true)) tell("lobby-first-time", game);
  });
}

}  // namespace bingo
