#include "slots/bar/slots_daily_bonus_controller.h"

#include "engine/ask.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "shell/texts/text_table.h"
#include "slots/lobby/lobby_sounds.h"
#include "slots/platform/account.h"
#include "slots/platform/platform.h"

namespace slots {
namespace {

using shell::operator""_text;

struct DayShown {
  std::string label, picture, text, state;
  FIELDS(label, picture, text, state)
};

}  // namespace

// Today is always among them. Only its chips are known.
void SlotsDailyBonusController::Given(const Arguments& bonus) {
  std::vector<DayShown> days;
  const int first = std::max(1, bonus.DayOrdinal - DaysShown + 1);
  for (int number = first; number < first + DaysShown; ++number) {
    const bool isToday = number == bonus.DayOrdinal;
    days.push_back({.label = isToday ? shell::MobileLocalization::Get("SLOTS_TODAY"_text)
                                     : shell::MobileLocalization::Get("DAY"_text) + " " + std::to_string(number),
                    .picture = "pack-" + std::to_string(number - first + 1),
                    .text = isToday ? shell::ToQuantityFormatString(bonus.WinAmount) : std::string(),
                    .state = isToday                     ? "today"
                             : number < bonus.DayOrdinal ? "claimed"
                                                         : "next"});
  }
  m_days = shell::ForQml(days);
}

void SlotsDailyBonusController::Awake() {
  for (const char* control : {"BTN_Collect", "BTN_Close"}) On(control, [this] { Collect(); });
}

engine::Routine SlotsDailyBonusController::Collect() {
  if (m_isCollecting) co_return Unload();  // nobody has to wait for the answer
  Set(m_isCollecting, true);
  const auto told = co_await engine::Ask(&Account::CollectDailyBonus);
  if (told) {
    Get<LobbySounds>().Play("11_Collect");
    Set(m_isPaid, true);
    co_await engine::Seconds(SecondsOfChips);
  } else {
    shell::Toast(told.Code == engine::Status::AlreadyExists ? "SLOTS_DAILY_HAD"_text
                 : Platform::IsInDoubt(told.Code)           ? "SLOTS_TIMER_LOST"_text
                                                            : "ERROR_OTHER"_text,
                 false);
  }
  Unload();
}

}  // namespace slots
