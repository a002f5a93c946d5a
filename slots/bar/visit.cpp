#include "slots/bar/visit.h"

#include <cmath>

#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "core/navigation.h"
#include "diagnostics/tools/game_console.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/hud/not_open_yet.h"
#include "portal/rewards/slots_bonus.h"
#include "shell/notices/toast.h"
#include "shell/popup/news.h"
#include "shell/texts/text_table.h"
#include "slots/bar/jackpots.h"
#include "slots/bar/slots_daily_bonus_controller.h"
#include "slots/bar/slots_offer_controller.h"
#include "slots/bar/slots_picture_controller.h"
#include "slots/bar/slots_sheets.h"
#include "slots/platform/account.h"
#include "slots/platform/coupons.h"

namespace slots {
namespace {

using shell::operator""_text;

constexpr const char *TimedOffer = "BuyCoinsTimer_1Option", *OfferOfThree = "BuyXCoinsGetYFreePercent_3option",
                     *ChestIsFull = "Personal_Jackpot_Limit", *Invitation = "pop_up_migration";
constexpr int LeastPixels = 10;

// A path on the platform, or a whole address.
std::string AddressOf(const std::string& path) {
  if (path.empty() || path.starts_with("http")) return path;
  return engine::App::Current().Get<content::EndPointsConfiguration>().klavionProdURL + "/" + path;
}

}  // namespace

Visit::Visit() {
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    m_offer = {};
    Get<core::UiBus>().Send(portal::OnSlotsOfferTold{});
  });
  Get<Coupons>();
  using diagnostics::GameConsole, diagnostics::GameConsoleErrors;
  Get<GameConsole>().AddCommand(this, {.Command = "popups",
                                       .HelpText = "Shows what opens by itself at the slots",
                                       .ExecuteCommand =
                                           [](const auto&) {
                                             Get<core::INavigationService>().LoadScene("SlotsPopupsScene");
                                             return GameConsoleErrors::Ok;
                                           },
                                       .CloseConsoleAfterSuccessExecution = true});
}

void Visit::Begin(const engine::Owner* scene) {
  m_scene = scene->LifeOf();
  Get<Jackpots>().Follow(scene);
  Get<TimerBonus>();
  TellOffer();  // the bar may be a new one
  if (std::exchange(m_isHeard, true)) return;
  Get<core::UiBus>().On<portal::OnHUDButtonTouched>(this, [this](const portal::OnHUDButtonTouched& event) {
    if (!m_scene.Ended()) Open(event.ButtonId);
  });
}

void Visit::Open(const std::string& button) {
  auto& navigation = Get<core::INavigationService>();
  if (button == "SLOTS_LEVEL") navigation.LoadScene("SlotsLevelSheetScene");
  if (button == "SLOTS_JACKPOT") navigation.LoadScene("SlotsJackpotSheetScene");
  if (button == "SLOTS_VIP") navigation.LoadScene("SlotsStarsScene");
  if (button == "SLOTS_OFFER" && m_offer.IsOpen()) Sell(m_offer);
  const auto& chest = Get<Account>().Lobby().PersonalJackpot;
  if (button != "SLOTS_CHEST" || !chest || !chest->IsFull()) return;
  const auto offer = SlotsOffer::OfChest(*chest);
  offer.IsOpen() ? Sell(offer) : portal::OpenScene(core::SceneUtils::PaymentsScene);
}

// It counts as seen, also if its turn among the notices has yet to come.
void Visit::Sell(const SlotsOffer& offer) {
  m_seen.insert({Get<net::SessionService>().UserId(), offer.Name});
  Get<core::INavigationService>().Open<SlotsOfferController>(offer);
}

SlotsOffer Visit::OfferIn(const UserNotification& notice) const {
  if (notice.Name == m_offer.Name) return m_offer;
  if (notice.Name != ChestIsFull) return SlotsOffer::Of(notice.Name, notice.PaymentDataList, notice.MinutesToShow);
  const auto& chest = Get<Account>().Lobby().PersonalJackpot;
  return chest && chest->IsFull() ? SlotsOffer::OfChest(*chest) : SlotsOffer();
}

// The bar's button belongs to the first one that can be sold here.
void Visit::TakeOffer(const std::vector<UserNotification>& notices) {
  for (const auto& notice : notices) {
    if (m_offer.IsOpen()) return;
    if (notice.PaymentLayoutType != TimedOffer) continue;
    m_offer = SlotsOffer::Of(notice.Name, notice.PaymentDataList, notice.MinutesToShow);
    TellOffer();
  }
}

void Visit::TellOffer() {
  if (m_offer.IsOpen())
    Get<core::UiBus>().Send(
        portal::OnSlotsOfferTold{true, m_offer.HasEnd() ? int32_t(std::ceil(m_offer.SecondsLeft())) : 0});
}

engine::Routine Visit::Tell(const engine::Owner* scene, SlotsOffer offer) {
  const auto life = scene->LifeOf();
  const std::pair key(Get<net::SessionService>().UserId(), offer.Name);
  const auto isOld = [this, key, offer] { return m_seen.contains(key) || !offer.IsOpen(); };
  co_await Get<shell::News>().Show<SlotsOfferController>(scene, offer, {.IsOld = isOld});
  if (!life.Ended() && !offer.Packs.empty()) m_seen.insert(key);
}

// Of those with one name only the first is shown, but each invitation. A picture that doesn't come keeps nobody
// waiting.
engine::Routine Visit::Tell(const engine::Owner* scene) {
  const auto life = scene->LifeOf();
  const auto& user = Get<login::KlavionService>().AccountResponse;
  if (user && user->DailyBonusData.AllowDailyBonus) {
    co_await Get<shell::News>().Show<SlotsDailyBonusController>(scene, user->DailyBonusData);
    if (life.Ended()) co_return;
  }
  const std::string player = Get<net::SessionService>().UserId();
  if (m_noticed == player) co_return;
  const auto told = co_await Get<Platform>().Ask(GetUserNotificationInfo{});
  if (life.Ended()) co_return;
  std::set<std::string> seen;
  const auto notices =
      told.Data.UserNotifications.empty() ? Get<Account>().Notifications() : told.Data.UserNotifications;
  TakeOffer(notices);
  bool isAllTold = true;
  for (const auto& notice : notices) {
    if (notice.PaymentLayoutType == OfferOfThree) continue;
    const bool invitesToApp = notice.Name.find(Invitation) != notice.Name.npos;
    if (!invitesToApp && !seen.insert(notice.Name).second) continue;
    if (notice.Name == ChestIsFull || notice.PaymentLayoutType == TimedOffer) {
      auto offer = OfferIn(notice);
      isAllTold &= !offer.Packs.empty();  // the store may not be ready yet
      co_await Tell(scene, std::move(offer));
      if (life.Ended()) co_return;
      continue;
    }
    const std::string address = AddressOf(notice.BackgroundURL);
    if (address.empty() || m_seen.contains({player, address})) continue;
    const auto picture = co_await engine::Answer<QImage>(
        [&](engine::Reply<QImage> reply) { Get<engine::Web>().GetPicture(address, std::move(reply)); });
    if (life.Ended()) co_return;
    if (std::min(picture.Data.width(), picture.Data.height()) <= LeastPixels) continue;
    co_await Get<shell::News>().Show<SlotsPictureController>(scene, {.Picture = picture.Data,
                                                                     .Close = AddressOf(notice.CloseButtonURL),
                                                                     .CloseOver = AddressOf(notice.CloseOverButtonUrl),
                                                                     .InvitesToApp = invitesToApp});
    if (life.Ended()) co_return;  // it may never have come
    m_seen.insert({player, address});
  }
  if (isAllTold) m_noticed = player;
}

TimerBonus::TimerBonus() {
  Get<core::UiBus>().On<portal::OnSlotsHourlyBonusCollected>(this, [this](const auto&) {
    Collect({this, [](const auto& told) {
               engine::App::Current().Get<core::UiBus>().Send(portal::OnSlotsHourlyBonusSettled{bool(told)});
             }});
  });
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    m_collecting.Stop();
    m_isAsking = false;
    m_wish.reset();
  });
}

void TimerBonus::Collect(engine::Reply<CollectTimerBonus::Answer> reply) {
  if (m_isAsking) return reply.Fail(engine::Status::Aborted, "it is on its way");
  m_isAsking = true;
  m_collecting = Ask(std::move(reply));
}

engine::Routine TimerBonus::Ask(engine::Reply<CollectTimerBonus::Answer> reply) {
  if (!m_wish) {  // only a timer that has run out tells afterwards whether a lost call arrived
    const auto before = co_await Get<Platform>().Ask(GetBrandUserInfo{});
    if (!before || before.Data.SecondsRemainingToCollectTimerBonus > 0) {
      m_isAsking = false;
      shell::Toast(before ? "SLOTS_TIMER_EARLY"_text : "SLOTS_TIMER_LOST"_text, false);
      if (before) Get<Account>().Take(before.Data);
      co_return reply.Fail(engine::Status::FailedPrecondition, "it is not ready");
    }
    m_wish = Platform::NewWish();
  }
  auto told =
      co_await engine::Answer<CollectTimerBonus::Answer>([this](engine::Reply<CollectTimerBonus::Answer> asked) {
        Get<Platform>().Ask(CollectTimerBonus{}, std::move(asked), *m_wish);
      });
  const auto user = co_await Get<Platform>().Ask(GetBrandUserInfo{});
  // A lost answer is known by what the account tells now.
  if (!told && Platform::IsInDoubt(told.Code) && user && user.Data.SecondsRemainingToCollectTimerBonus > 0)
    told = engine::Result<CollectTimerBonus::Answer>::Success({.BonusAmount = user.Data.TimerBonusAmount});
  if (told || !Platform::IsInDoubt(told.Code)) m_wish.reset();
  m_isAsking = false;
  if (!told) shell::Toast(m_wish ? "SLOTS_TIMER_LOST"_text : "SLOTS_TIMER_EARLY"_text, false);
  if (user)
    Get<Account>().Take(user.Data);  // balance and countdown
  else if (told)
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = told.Data.UpdatedBalance});
  reply(told);
}

}  // namespace slots
