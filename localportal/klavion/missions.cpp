#include "localportal/klavion/missions.h"

#include "engine/packed.h"
#include "rules/chance.h"

namespace localportal {
namespace {

using Json = Klavion::Json;

constexpr int64_t SecondsOfDay = 24 * 3600;
constexpr int Machine = 1, Wheel = 2, Chest = 3;  // kinds of steps
constexpr int Steps[] = {Machine, Wheel, Machine, Chest};
constexpr int StepCount = int(std::size(Steps));
constexpr int Open = 1, Locked = 2, Done = 3;
constexpr int SpinsToMake = 12, SpinsToWin = 4;
constexpr int64_t ChipsToWin = 500, InTheChest = 10'000;
constexpr int64_t Slices[] = {10'000, 500, 2'000, 1'000, 5'000, 500, 1'500, 1'000, 3'000, 500, 2'000, 1'000};

int64_t Today() { return Database::Now() / SecondsOfDay; }
int64_t ItemOf(int step) { return Today() * 10 + step + 1; }
int StepOf(int64_t item) { return item / 10 == Today() ? int(item % 10) - 1 : -1; }

std::string MissionText(const char* key, const Account& who) {
  static const Json all = Json::parse(engine::Packed::Read("klavion/missions.json").Data);
  const auto& texts = all.at(key);
  return texts.value(who.Language, texts.at("es").get<std::string>());
}

Json SpunWheel(rules::Chance chance) {
  const size_t slice = size_t(chance.Below(int(std::size(Slices))));
  return {{"WinAmount", Slices[slice]},
          {"WheelOfFortuneResponse", {{"Id", 1}, {"AvailableValues", Slices}, {"SelectedIndex", slice}}}};
}

const Serves slotsMissions([](Portal& portal) {
  auto& missions = portal.Get<SlotsMissions>();
  portal.Get<Klavion>().On("/SlotServer/PlayEventItem/", [&missions](const Account& who, const Klavion::Form& form) {
    return missions.Play(who, form.Number("EventItemId"));
  });
});

}  // namespace

SlotsMissions::SlotsMissions(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS slots_missions (account INTEGER PRIMARY KEY, state TEXT)");
}

// Two that are open to everybody, another first one each day.
std::vector<const SlotMachine*> SlotsMissions::Machines() {
  std::vector<const SlotMachine*> machines;
  for (const auto& [_, machine] : SlotMachine::All())
    if (machine.OpenOnLevel <= 1) machines.push_back(&machine);
  std::ranges::rotate(machines, machines.begin() + Today() % int64_t(machines.size()));
  return machines;
}

SlotsMissions::State SlotsMissions::Of(const Account& who) {
  State state;
  const auto rows = m_database.Ask("SELECT state FROM slots_missions WHERE account = ?", {who.Id});
  if (!rows.empty()) rules::FromJson(rows.front().Text(0), state);
  return state.Day == Today() ? state : State{.Day = Today()};
}

void SlotsMissions::Keep(const Account& who, const State& state) {
  m_database.Run("REPLACE INTO slots_missions VALUES (?, ?)", {who.Id, rules::ToJson(state)});
}

Json SlotsMissions::Tell(const Account& who) {
  const State state = Of(who);
  const auto machines = Machines();
  Json items = Json::array();
  for (int step = 0, machine = 0; step < StepCount; ++step) {
    const int64_t most = Steps[step] == Chest ? InTheChest : std::ranges::max(Slices);
    items.push_back({{"EventItemId", ItemOf(step)},
                     {"Type", Steps[step]},
                     {"Ordinal", step + 1},
                     {"State", step < state.Step    ? Done
                               : step == state.Step ? Open
                                                    : Locked},
                     {"Response", std::to_string(Steps[step] == Machine
                                                     ? machines[size_t(machine++) % machines.size()]->IdInMissions()
                                                     : most)}});
  }
  const std::string pictures = m_portal.Get<Http>().Address() + "/slots/Pictures/";
  return {{"EventSetId", Today()},
          {"Name", MissionText("Name", who)},
          {"MinutesToExpire", (SecondsOfDay - Database::Now() % SecondsOfDay) / 60 + 1},
          {"ImageBG", pictures + "missions-land.png"},
          {"ImageLogo", pictures + "sea-chest-open.png"},
          {"IsEventCompleted", state.Step == StepCount},
          {"UpdatedBalance", who.Chips},
          {"EventItems", items}};
}

Json SlotsMissions::GoalsOf(const Account& who, const State& state) const {
  Json goals = Json::array();
  const auto add = [&](const char* text, int64_t goal, int64_t value) {
    goals.push_back({{"MissionId", goals.size() + 1},
                     {"MissionType", goals.size() + 1},
                     {"GoalValue", goal},
                     {"Value", std::min(goal, value)},
                     {"TextTitle", MissionText(text, who)}});
  };
  add("Spins", SpinsToMake, state.Spins);
  add("Won", ChipsToWin, state.Won);
  add("Wins", SpinsToWin, state.Wins);
  return goals;
}

bool SlotsMissions::IsOpen(const State& state, const SlotMachine& machine, int64_t item) const {
  const int step = StepOf(item);
  if (step < 0 || step >= StepCount || step != state.Step || Steps[step] != Machine) return false;
  const auto machines = Machines();
  return machines[size_t(std::ranges::count(Steps, Steps + step, Machine)) % machines.size()] == &machine;
}

Json SlotsMissions::Goals(const Account& who, const SlotMachine& machine, int64_t item) {
  const State state = Of(who);
  return IsOpen(state, machine, item) ? GoalsOf(who, state) : Json::array();
}

Json SlotsMissions::Count(const Account& who, const SlotMachine& machine, int64_t item, int64_t won) {
  State state = Of(who);
  if (!IsOpen(state, machine, item)) return Json::array();
  ++state.Spins;
  state.Wins += won > 0;
  state.Won += won;
  const Json goals = GoalsOf(who, state);
  if (state.Spins >= SpinsToMake && state.Wins >= SpinsToWin && state.Won >= ChipsToWin)
    state = {.Day = state.Day, .Step = state.Step + 1, .Prizes = state.Prizes};
  Keep(who, state);
  return goals;
}

Json SlotsMissions::Play(const Account& who, int64_t item) {
  State state = Of(who);
  const int step = StepOf(item);
  if (step < 0 || step >= StepCount || step > state.Step || Steps[step] == Machine)
    return Klavion::Refuse(Klavion::NotPossible);
  int64_t chips = who.Chips;
  auto& prize = state.Prizes[std::to_string(step)];
  if (step == state.Step) {
    const Json won =
        Steps[step] == Wheel ? SpunWheel(rules::Chance(m_portal.Entropy())) : Json{{"WinAmount", InTheChest}};
    prize = won.dump();
    ++state.Step;
    Keep(who, state);
    chips = *m_portal.Get<Accounts>().Pay(who.Id, won["WinAmount"]);
  }
  Json answer = Tell(who);
  answer["ResultCode"] = 0;
  answer["UpdatedBalance"] = chips;
  answer["EventItems"][size_t(step)]["Response"] = Json::parse(prize);
  return answer;
}

}  // namespace localportal
