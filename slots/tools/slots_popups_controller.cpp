#include "slots/tools/slots_popups_controller.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "economy/store/payments_service.h"
#include "portal/lobby/neighbours.h"
#include "shell/neighbours.h"
#include "slots/bar/slots_offer_controller.h"
#include "slots/bar/slots_winner_controller.h"
#include "slots/machine/slots_machine_controller.h"
#include "slots/platform/account.h"
#include "slots/wins/slots_level_up_controller.h"
#include "slots/wins/slots_wheel_controller.h"
#include "slots/wins/slots_win_controller.h"

namespace slots {
namespace {

constexpr const char *Strip = "Wheel as a strip", *Jackpot = "JACKPOT_INFO_POPUP_MEGA_JACKPOT";

template <class Controller>
void Show(typename Controller::Arguments arguments) {
  engine::App::Current().Get<core::INavigationService>().Open<Controller>(std::move(arguments));
}
void Load(const char* scene) { engine::App::Current().Get<core::INavigationService>().LoadScene(scene); }

void UnlockMachine() {
  auto& app = engine::App::Current();
  const auto& games = app.Get<Account>().Lobby().Games;
  if (!games.empty())
    app.Get<core::UiBus>().Send(portal::OnMachineUnlocked{.id = std::to_string(games.front().GameId),
                                                          .type = portal::liveops_api::GAME_TYPE_SLOTS});
}
MachineController* OpenMachine() {
  auto* game = engine::App::Current().Get<engine::Scenes>().FindComponent<SlotsMachineController>();
  return game && game->Machine().IsOpen() ? &game->Machine() : nullptr;
}
void ShowPaytable() { OpenMachine()->ShowPaytable(); }

// Of what the portal sells; there may be nothing.
void ShowOffer(bool isChest) {
  constexpr size_t Shown = 2;
  constexpr int Minutes = 2;
  std::vector<PaymentOption> packs;
  for (const auto& pack : engine::App::Current().Get<economy::PaymentsService>().PricePoints())
    if (packs.size() < (isChest ? 1 : Shown)) packs.push_back({.PaymentCode = pack.product_id()});
  const auto offer = isChest
                         ? SlotsOffer::OfChest({.JackpotPaymentItemData = packs.empty() ? PaymentOption() : packs[0]})
                         : SlotsOffer::Of("sample", packs, Minutes);
  offer.IsOpen() ? Show<SlotsOfferController>(offer) : Load(core::SceneUtils::PaymentsScene);
}

struct Popup {
  const char* Name;
  void (*Show)();            // null for the wheels, which remember where they have stopped
  bool IsAtMachine = false;  // it needs an open one, and would lie below the panel
};
const Popup Popups[] = {
    {"Game Unlocked", UnlockMachine, true},
    {"Settings", [] { Load(core::SceneUtils::SettingsScene); }},
    {"Winner", [] { Show<SlotsWinnerController>({.Name = "User", .Jackpot = Jackpot, .Chips = 100}); }},
    {"Big Win", [] { Show<SlotsWinController>({.Kind = SlotsWin::Big, .Chips = 10'000}); }},
    {"Mega Win", [] { Show<SlotsWinController>({.Kind = SlotsWin::Mega, .Chips = 10'000}); }},
    {"Machine Information", ShowPaytable, true},
    {"Global Winner", [] { Show<SlotsWinController>({.Kind = SlotsWin::ForAll, .Chips = 1000, .Name = Jackpot}); }},
    {"Wheel", nullptr},
    {"Out of Chips", [] { Load(core::SceneUtils::OutOfChipsPopupScene); }},
    {"Level up",
     [] {
       Show<SlotsLevelUpController>({.Level = "2", .Bonus = 5, .Gift = 100, .TimerBonus = 100, .LineBet = 100'000});
     }},
    {"Treasure chest", [] { ShowOffer(true); }},
    {"Timer Offer", [] { ShowOffer(false); }},
    {"No Pending Gifts", [] { Load("SlotsGiftsScene"); }},
    {"Send Gifts", [] { Load("SlotsSendGiftsScene"); }},
    {Strip, nullptr},
    {"Generic reels", [] { Load("SlotsReelsScene"); }},
};

}  // namespace

QStringList SlotsPopupsController::Names() const {
  QStringList names;
  for (const auto& popup : Popups) names += QString::fromLatin1(popup.Name);
  return names;
}

void SlotsPopupsController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  OnSelect("BTN_Popup", [this](int number) {
    const auto& popup = Popups[number];
    if (!popup.Show) return void(TurnWheel(popup.Name == Strip));
    if (popup.IsAtMachine && !OpenMachine()) return Get<shell::IToasts>().ShowToast("Open a machine first", false);
    popup.Show();
    if (popup.IsAtMachine) Unload();
  });
}

engine::Routine SlotsPopupsController::TurnWheel(bool isStrip) {
  constexpr int Slices = 12, Times = 10;
  SlotsWheel wheel{
      .Winner = std::exchange(m_slice, (m_slice + 1) % Slices), .Note = "SLOTS_WHEEL_BET", .IsStrip = isStrip};
  for (int slice = 0; slice < Slices; ++slice) wheel.Prizes.push_back(int64_t(Times) * 10 << slice);
  co_await core::ShowOver<SlotsWheelController>(std::move(wheel));
}

}  // namespace slots
