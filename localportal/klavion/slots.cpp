#include "localportal/klavion/slots.h"

#include <algorithm>
#include <random>

#include "localportal/klavion/klavion.h"

namespace localportal {
namespace {

using Json = Klavion::Json;
using Form = Klavion::Form;

constexpr int64_t LineBets[] = {1, 2, 5, 10, 20, 50, 100};
constexpr int Paid = 1, Free = 2;                     // kinds of spins
constexpr int64_t BigWinFrom = 10, MegaWinFrom = 25;  // whole stakes

// Row by row, as the platform tells what the reels show.
Json Matrix(const std::vector<std::vector<int>>& shown) {
  Json cells = Json::array();
  for (size_t row = 0; row < shown.front().size(); ++row)
    for (const auto& reel : shown) cells.push_back(reel[row]);
  return cells;
}

Json Lines(const rules::slots::Machine& rules) {
  Json lines = Json::array();
  for (size_t line = 0; line < rules.Lines.size(); ++line) {
    Json cells = Json::array();
    for (size_t reel = 0; reel < rules.Reels.size(); ++reel)
      cells.push_back({{"Column", reel + 1}, {"Row", rules.Lines[line][reel] + 1}});
    lines.push_back({{"Ordinal", line + 1}, {"Coordinates", cells}});
  }
  return lines;
}

Json LineWins(const rules::slots::Machine& rules, const rules::slots::Outcome& outcome, int64_t lineBet) {
  Json wins = Json::array();
  for (const auto& line : outcome.Lines) {
    Json cells = Json::array();
    for (int reel = 0; reel < line.Length; ++reel)
      cells.push_back({{"Row", rules.Lines[size_t(line.Number) - 1][size_t(reel)]}, {"Reel", reel}});
    wins.push_back({{"LineID", line.Number},
                    {"WinningType", 0},
                    {"WinAmount", line.Pays * lineBet},
                    {"StreakCount", line.Length},
                    {"WinningSymbolsIndices", cells}});
  }
  return wins;
}

// After two scatters the next reels may bring the third: they take longer.
Json BuildUps(const rules::slots::Machine& rules, const rules::slots::Outcome& outcome) {
  Json reels = Json::array();
  int scatters = 0;
  for (size_t reel = 0; reel < outcome.Shown.size(); ++reel) {
    const int here = int(std::ranges::count(outcome.Shown[reel], rules.Scatter));
    reels.push_back(
        {{"ReelIndex", reel}, {"ScatterSymbolCount", here}, {"DoWinChanceAnimation", rules.Scatter && scatters >= 2}});
    scatters += here;
  }
  return reels;
}

Json Describe(const SlotMachine& machine, const Account& who, const Slots::Series& series) {
  return {{"ResultCode", 0},
          {"CurrentBalance", who.Chips},
          {"GameId", machine.GameId},
          {"SlotMachineName", machine.Name},
          {"MaxPaylines", machine.Rules.Lines.size()},
          {"PayLines", Lines(machine.Rules)},
          {"ReelSymbols", machine.Rules.Reels},
          {"FreeSpinsRemaining", series.Left},
          {"FreeSpinsRemainingTotalWinAmount", series.Won},
          {"FreeSpinsRemainingBetLines", machine.Rules.Lines.size()},
          {"FreeSpinsRemainingBetAmount", series.LineBet}};
}

Json Spin(Accounts& accounts, Slots& slots, const SlotMachine& machine, const Account& who, const Form& form) {
  const auto& rules = machine.Rules;
  const int64_t kind = form.Number("spinType"), lines = int64_t(rules.Lines.size());
  auto series = slots.SeriesOf(who.Id, machine.Id);
  const int64_t lineBet = kind == Free ? series.LineBet : form.Number("amount");
  const bool isOffered = std::ranges::find(LineBets, lineBet) != std::end(LineBets) && form.Number("lines") == lines;
  // Free spins come first: else a series won at a high bet could be made longer at a low one.
  if (kind != (series.Left ? Free : Paid) || !isOffered) return Klavion::Refuse(Klavion::NotPossible);

  const int64_t stake = kind == Free ? 0 : lineBet * lines;
  if (stake && !accounts.Pay(who.Id, -stake)) return Klavion::Refuse(Klavion::TooFewChips);
  const auto outcome = rules.Spin(slots.Seeds);
  const int64_t won = outcome.Pays * lineBet;
  const int64_t chips = *accounts.Pay(who.Id, won);
  if (kind == Free) series.Won += won, --series.Left;
  if (kind == Paid) series = {0, lineBet, 0};
  series.Left += outcome.FreeSpins;
  if (kind == Free || outcome.FreeSpins) slots.Keep(who.Id, machine.Id, series);

  Json answer{{"ResultCode", 0},
              {"ResultMatrix", Matrix(outcome.Shown)},
              {"LineWins", LineWins(rules, outcome, lineBet)},
              {"ReelsBuildupData", BuildUps(rules, outcome)},
              {"TotalWinAmount", won},
              {"FreeSpinsWon", outcome.FreeSpins},
              {"IsBigWin", won >= BigWinFrom * lineBet * lines && won < MegaWinFrom * lineBet * lines},
              {"IsMegaWin", won >= MegaWinFrom * lineBet * lines},
              {"CurrentBalance", chips}};
  if (outcome.Slice >= 0)
    answer["WheelOfFortuneResponse"] = {{"AvailableValues", rules.Wheel},
                                        {"SelectedIndex", outcome.Slice},
                                        {"BetMultiplier", lineBet * lines},
                                        {"WheelPrize", rules.Wheel[size_t(outcome.Slice)] * lineBet * lines}};
  return answer;
}

const Serves spins([](Portal& portal) {
  auto& accounts = portal.Get<Accounts>();
  auto& slots = portal.Get<Slots>();
  const auto onMachine = [&portal](const std::string& path, auto answer) {
    portal.Get<Klavion>().On(path, [answer](const Account& who, const Form& form) {
      const auto machine = SlotMachine::All().find(int(form.Number("id")));
      return machine == SlotMachine::All().end() ? Klavion::Refuse(Klavion::NotPossible)
                                                 : answer(machine->second, who, form);
    });
  };
  onMachine("/SlotServer/GetSlotMachineInfo/", [&slots](const SlotMachine& machine, const Account& who, const Form&) {
    return Describe(machine, who, slots.SeriesOf(who.Id, machine.Id));
  });
  onMachine("/SlotServer/SpinSlot/",
            [&accounts, &slots](const SlotMachine& machine, const Account& who, const Form& form) {
              return Spin(accounts, slots, machine, who, form);
            });
});

}  // namespace

Slots::Slots(Portal& portal) : m_database(portal.Get<Database>()) {
  std::random_device device;  // the system's own
  Seeds = rules::Chance((uint64_t(device()) << 32) | device());
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS free_spins (account INTEGER, machine INTEGER, left INTEGER, line_bet INTEGER, "
      "won INTEGER, PRIMARY KEY (account, machine))");
}

Slots::Series Slots::SeriesOf(int64_t account, int machine) {
  const auto rows = m_database.Ask("SELECT left, line_bet, won FROM free_spins WHERE account = ? AND machine = ?",
                                   {account, int64_t(machine)});
  return rows.empty() ? Series() : Series{rows[0].Int(0), rows[0].Int(1), rows[0].Int(2)};
}

void Slots::Keep(int64_t account, int machine, const Series& series) {
  m_database.Run("REPLACE INTO free_spins VALUES (?, ?, ?, ?, ?)",
                 {account, int64_t(machine), series.Left, series.LineBet, series.Won});
}

}  // namespace localportal
