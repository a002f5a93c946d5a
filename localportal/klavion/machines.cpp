#include "localportal/klavion/machines.h"

#include <QtCore/QDir>
#include <algorithm>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/packed.h"

namespace localportal {
namespace {

using Json = nlohmann::ordered_json;
using rules::slots::Grid, rules::slots::Machine;

void Check(bool holds, const char* otherwise) {
  if (!holds) throw std::invalid_argument(otherwise);
}

// The rules of one file, whose symbols have names.
struct Reader {
  const Json& File;

  int Symbol(const Json& name) const { return File.at("Symbols").at(name.get<std::string>()).get<int>(); }
  int SymbolAt(const Json& where, const char* key) const { return where.contains(key) ? Symbol(where[key]) : 0; }

  Machine::Layout Layout(const Json& told) const {
    Machine::Layout layout;
    for (const std::string strip : told.at("Reels")) {
      std::istringstream names(strip);
      auto& reel = layout.Reels.emplace_back();
      for (std::string name; names >> name;) {  // "fish", or "fish*3" for three in a row
        const size_t times = name.find('*');
        reel.insert(reel.end(), times == name.npos ? 1 : std::stoul(name.substr(times + 1)),
                    Symbol(name.substr(0, times)));
      }
    }
    const Json& rows = told.at("Rows");
    layout.Rows = rows.is_array() ? rows.get<std::vector<int>>() : std::vector<int>(layout.Reels.size(), rows);
    Check(layout.Rows.size() == layout.Reels.size(), "Not each reel has rows");
    for (size_t reel = 0; reel < layout.Rows.size(); ++reel)
      Check(layout.Rows[reel] > 0 && int(layout.Reels[reel].size()) >= layout.Rows[reel],
            "A reel shows more cells than it has");
    return layout;
  }

  Grid Lines(const std::vector<int>& heights) const {
    Grid lines;
    for (const std::string rows : File.at("Lines")) {
      auto& line = lines.emplace_back();
      for (const char row : rows) line.push_back(row - '0');
      Check(line.size() == heights.size(), "A line misses a reel");
      for (size_t reel = 0; reel < line.size(); ++reel)
        Check(line[reel] >= 0 && line[reel] < heights[reel], "A line leaves the reels");
    }
    return lines;
  }

  void ReadBonus(Machine& rules) const {
    rules.Bonus = SymbolAt(File, "Bonus");
    rules.BonusFrom = File.value("BonusFrom", 0);
    rules.Wheel = File.value("Wheel", std::vector<int>());
    if (File.contains("Golden")) {
      const Json& golden = File["Golden"];
      rules.Golden = {golden.at("Slice"), golden.at("Pays"), golden.at("OneIn")};
      Check(rules.Golden.Slice < int(rules.Wheel.size()), "The wheel has no such slice");
    }
    rules.Picks = File.value("Picks", Grid());
    rules.PicksEach = File.value("PicksEach", 0);
    for (const auto& level : rules.Picks)
      Check(rules.PicksEach > 0 && int(level.size()) >= rules.PicksEach, "A level has too few boxes");
  }

  void ReadFree(Machine& rules) const {
    rules.Free = rules.Paid;
    if (!File.contains("Free")) return;
    const Json& free = File["Free"];
    rules.Free = Layout(free);
    Check(rules.Free.Reels.size() == rules.Paid.Reels.size(), "Free spins have other reels");
    rules.Changing = SymbolAt(free, "Changing");
    for (const Json& name : free.value("ChangesTo", Json::array())) rules.ChangesTo.push_back(Symbol(name));
    Check(!rules.Changing || !rules.ChangesTo.empty(), "A symbol becomes nothing");
    rules.TurnsWild = SymbolAt(free, "TurnsWild");
    rules.Grows = free.value("Grows", false);
    for (const Json& pearl : free.value("Pearls", Json::array()))
      rules.Pearls.push_back({Symbol(pearl.at("Symbol")), pearl.at("Pays"), pearl.at("Often")});
  }

  Machine Rules() const {
    Machine rules;
    rules.Paid = Layout(File);
    ReadFree(rules);
    rules.Lines = Lines(rules.Paid.Rows);
    rules.Wild = SymbolAt(File, "Wild");
    rules.Spreads = File.value("Spreads", false);
    for (const auto& [name, pays] : File.at("Pays").items())
      rules.LinePays[Symbol(name)] = pays.get<std::vector<int>>();
    const Json parts = File.value("CountsAs", Json::object());
    for (const auto& [part, whole] : parts.items()) rules.CountsAs[Symbol(part)] = Symbol(whole);
    rules.Scatter = SymbolAt(File, "Scatter");
    rules.FreeSpins = File.value("FreeSpins", std::vector<int>());
    rules.MoreFreeSpins = File.value("MoreFreeSpins", 0);
    ReadBonus(rules);
    rules.Collects = SymbolAt(File, "Collects");
    for (const Json& jackpot : File.value("Jackpots", Json::array()))
      rules.Jackpots.push_back({jackpot.at("Name"), jackpot.at("FromBet"), jackpot.at("Collectables")});
    return rules;
  }
};

}  // namespace

SlotMachine SlotMachine::Read(const std::string& text) {
  const auto json = Json::parse(text);
  const Json tile = json.value("Tile", Json::object());
  return {json.at("ID"),           json.at("GameId"),      json.at("Name"),        json.value("OpenOnLevel", 0),
          tile.value("World", ""), tile.value("Host", ""), tile.value("Sign", ""), Reader{json}.Rules()};
}

const std::map<int, SlotMachine>& SlotMachine::All() {
  static const auto all = [] {
    std::map<int, SlotMachine> machines;
    for (const QString& file : QDir(QStringLiteral(":/packed/machines")).entryList(QDir::Files)) {
      auto machine = Read(engine::Packed::Read("machines/" + file.toStdString()).Data);
      machines.emplace(machine.Id, std::move(machine));
    }
    return machines;
  }();
  return all;
}

const SlotMachine* SlotMachine::Listed(int id) {
  const auto machine = All().find(id >= ForMissions ? id - ForMissions : id);
  return machine == All().end() ? nullptr : &machine->second;
}

}  // namespace localportal
