#include "slots/machine/look.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace slots {
namespace {

using config::Wrong;

// What machines' files call by name. Each is a QML type of this room; the machine's own pictures dress it.
const std::map<std::string_view, const char*>& Templates() {
  static const std::map<std::string_view, const char*> templates{
      // In or over the cells
      {"frame", "SymbolFrame"},
      {"burst", "SymbolBurst"},
      {"beam", "ReelBeam"},
      {"sparks", "SymbolSparks"},
      {"block", "SymbolBlock"},
      {"dust", "SymbolDust"},
      {"number", "LineNumbers"},
      // Around the reels
      {"world", "MachineWorld"},
      {"host", "MachineHost"},
      // Over the machine
      {"won", "FreeSpinsWon"},
      {"start", "FreeSpinsStart"},
      {"increment", "FreeSpinsIncrement"},
      {"sum", "FreeSpinsSum"},
      {"symbolchooser", "FreeSpinsSymbolChooser"},
      {"bottles", "FreeSpinsBottles"},
      {"treasure", "PickGame"},
      {"treasurebox", "PickBox"},
      {"paytable", "Paytable"},
  };
  return templates;
}

void Demand(bool isSo, const std::string& otherwise) {
  if (!isSo) throw Wrong(otherwise);
}

// One number stands for all reels.
template <class Number>
void Spread(std::vector<Number>& list, int reels, const char* name) {
  if (list.size() == 1) list.resize(size_t(reels), list.front());
  Demand(list.empty() || int(list.size()) == reels,
         std::string("Number of ") + name + " entries doesn't match reelCount");
}

std::string Formatted(std::string mask, const std::string& with) {
  const size_t place = mask.find("{0}");
  return place == std::string::npos ? mask : mask.replace(place, 3, with);
}

template <class Visit>
void EachOf(const std::vector<SlotAnimation>& chain, Visit&& visit) {
  for (const auto& animation : chain) {
    visit(animation);
    EachOf(animation.followedBy, visit);
  }
}

void LockAll(std::vector<SlotAnimation>& chain) {
  for (auto& animation : chain) {
    animation.reelLock = true;
    LockAll(animation.followedBy);
  }
}

}  // namespace

void SlotAnimation::Derive() {
  if (scale == 0) scale = 1;
  const double times = repeats >= 2 ? repeats : 1;
  if (duration == 0 && frames >= 1) duration = frames / 60.0 * times;
  if (fps <= 0) fps = 24;
  if (duration == 0 && prefab.empty()) duration = (last - first + 1) / fps * times;
  if (backgroundMode) duration = 0;
  if (reelLock) LockAll(followedBy);
}

void Look::Colors::Derive() {
  for (auto* colors : {&strip, &freeStrip, &bar, &freeBar})
    for (auto& color : *colors) color = config::Color(color);
  if (freeStrip.empty()) freeStrip = strip;
  if (freeBar.empty()) freeBar = bar;
  light = config::Color(light);
  ink = config::Color(ink);
}

engine::Result<Look> Look::Read(const std::string& text) {
  using engine::Result, engine::Status;
  const auto json = core::ReadJson(text);
  if (!json.is_object())
    return Result<Look>::Failure(Status::DataLoss, "Invalid or missing slots machine configuration");
  try {
    Look look;
    config::Read(json, look);
    look.Check();
    return Result<Look>::Success(std::move(look));
  } catch (const config::Unknown& reason) {
    return Result<Look>::Failure(Status::Unimplemented, reason.what());
  } catch (const Wrong& reason) {
    return Result<Look>::Failure(Status::DataLoss, reason.what());
  }
}

void Look::Check() {
  Demand(!assetBundle.empty(), "Invalid or missing asset bundle name");
  Demand(slotWidth > 0 && slotHeight > 0, "Invalid or missing slot dimensions (slotWidth, slotHeight)");
  Demand(reelCount > 0 && reelCount <= 10, "Invalid or missing reelCount");
  Demand(!visibleSlots.empty(), "Number of visibleSlots entries doesn't match reelCount");
  Spread(visibleSlots, reelCount, "visibleSlots");
  Spread(visibleSlotsFreeSpins, reelCount, "visibleSlotsFreeSpins");
  Spread(reelOffsetY, reelCount, "reelOffsetY");
  Spread(reelOffsetYFreeSpins, reelCount, "reelOffsetYFreeSpins");
  for (const auto* rows : {&visibleSlots, &visibleSlotsFreeSpins})
    for (const int count : *rows) Demand(count > 0 && count <= 10, "A reel shows no cells, or too many");
  if (visibleScale <= 0) visibleScale = 1;
  if (visibleHeight <= 0) visibleHeight = slotHeight * MostRows(false);

  std::erase_if(components, [](std::string& name) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    const bool isKnown = name == "spinningreels" || name == "fallingreels";
    if (!isKnown) qWarning("[SlotMachine] Unknown component %s", name.c_str());
    return !isKnown;
  });
  const auto& speed = speedConfiguration;
  Demand(speed.spinSpeed > 0 && speed.spinStartDuration > 0 && speed.spinStopDuration > 0 && speed.turboMultiplier > 0,
         "The reels would never turn or stop");

  Demand(!symbols.empty(), "Missing symbols dictionary");
  for (const auto& [id, picture] : symbols) {
    Demand(!picture.empty(), "Unable to load sprite " + id);
    Demand(!id.empty() && id.size() < 6 &&
               std::ranges::all_of(id, [](unsigned char digit) { return std::isdigit(digit); }),
           "Symbol " + id + " is no number");
  }
  const auto isSymbol = [this](const std::string& id) { return PictureOf(std::atoi(id.c_str())) != nullptr; };
  for (const auto& halves : compositeSymbols)
    Demand(halves.size() == 2, "Invalid composite symbols entry (two symbols required)");
  for (const auto& [id, picture] : wildTransforms) Demand(isSymbol(id), "Invalid key for wild sprite " + id);
  Demand(scatter.empty() || isSymbol(scatter), "There is no symbol " + scatter);
  for (const auto& pay : pays) Demand(isSymbol(pay.symbol), "The paytable tells of symbol " + pay.symbol);

  const auto isTemplate = [](const std::string& name) {
    if (!name.empty() && TypeOf(name).empty()) throw config::Unknown("There is no template \"" + name + "\"");
  };
  for (const auto& [id, chain] : animations) {
    Demand(id == "default" || isSymbol(id), "Trying to set animation to unknown slot \"" + id + "\"");
    EachOf(chain, [&](const SlotAnimation& animation) {
      isTemplate(animation.prefab);
      isTemplate(animation.afterFX);
      for (const auto& [criterion, effect] : animation.optionalFX) isTemplate(effect);
      Demand(animation.last - animation.first < 200, "Too many frames: " + animation.mask);
      Demand(animation.duration >= 0 && animation.duration < 60, "An animation of symbol " + id + " has no end");
    });
  }
  for (const auto& image : images) {
    Demand(!image.file.empty(), "A background has no file");
    if (image.type == BackgroundType::Prefab) isTemplate(image.file);
  }
  for (const auto& [rows, effect] : buildUpFX) isTemplate(effect);
  isTemplate(dustParticles);
  isTemplate(paytable);
  isTemplate(lineButton);
  if (freeSpins)
    for (const auto* name : {&freeSpins->won, &freeSpins->notification, &freeSpins->increment}) isTemplate(*name);
  if (bonusGame)
    for (const auto* name : {&bonusGame->notification, &bonusGame->game}) isTemplate(*name);
  Demand(!bonusGame || (!bonusGame->closed.empty() && !bonusGame->opened.empty()), "Nothing can be picked");
  if (!lineButton.empty()) Demand(lineButtonsOrder.size() == 2, "Invalid lineButtonsOrder configuration");
  for (const auto& column : lineButtonsOrder)
    for (const int line : column) Demand(line > 0, "Invalid lineButtonsOrder value");
  for (const auto* colors : {&this->colors.strip, &this->colors.freeStrip, &this->colors.bar, &this->colors.freeBar})
    Demand(colors->size() == 3, "A strip and the bet panel have three colours");
  for (const auto& sound : sounds)
    Demand(sound.backgroundChannel == 0 || sound.backgroundChannel == 1, "There are two channels for music");
}

std::set<std::string> Look::Pictures() const {
  std::set<std::string> all;
  for (const auto& [id, picture] : symbols) {
    all.insert(picture);
    if (!fakeMotionBlur.empty()) all.insert(Formatted(fakeMotionBlur, picture));
  }
  for (const auto& [id, picture] : wildTransforms) all.insert(picture);
  if (!sign.empty()) all.insert(sign);
  if (bonusGame) all.insert({bonusGame->closed, bonusGame->opened});
  for (const auto& [id, chain] : animations)
    EachOf(chain, [&](const SlotAnimation& animation) {
      for (int frame = animation.first; !animation.mask.empty() && frame <= animation.last; ++frame)
        all.insert(Formatted(animation.mask, std::to_string(frame)));
    });
  for (const auto& image : images) {
    if (image.type == BackgroundType::Sprite) all.insert(image.file);
    all.insert(image.pictures.begin(), image.pictures.end());
  }
  return all;
}

std::string Look::TypeOf(const std::string& prefab) {
  const auto found = Templates().find(prefab);
  return found == Templates().end() ? std::string() : found->second;
}

bool Look::AreHalves(int upper, int lower) const {
  return std::ranges::any_of(compositeSymbols, [names = std::vector{std::to_string(upper), std::to_string(lower)}](
                                                   const auto& halves) { return halves == names; });
}

int Look::RowsOf(int reel, bool isFree) const {
  if (reel < 0 || reel >= reelCount) return 0;
  return (isFree && !visibleSlotsFreeSpins.empty() ? visibleSlotsFreeSpins : visibleSlots)[size_t(reel)];
}

int Look::MostRows(bool isFree) const {
  return std::ranges::max(isFree && !visibleSlotsFreeSpins.empty() ? visibleSlotsFreeSpins : visibleSlots);
}

int Look::CellCount(bool isFree) const {
  int count = 0;
  for (int reel = 0; reel < reelCount; ++reel) count += RowsOf(reel, isFree);
  return count;
}

const std::string* Look::PictureOf(int symbol) const {
  const auto found = std::ranges::find(symbols, std::to_string(symbol), &decltype(symbols)::value_type::first);
  return found == symbols.end() ? nullptr : &found->second;
}

std::vector<std::vector<int>> Look::AnyStrips() const {
  std::vector<std::vector<int>> strips(static_cast<size_t>(reelCount));
  for (size_t reel = 0; reel < strips.size(); ++reel)
    for (size_t at = 0; at < symbols.size(); ++at)
      strips[reel].push_back(std::atoi(symbols[(at + 3 * reel) % symbols.size()].first.c_str()));
  return strips;
}

const std::vector<SlotAnimation>& Look::AnimationsOf(int symbol) const {
  static const std::vector<SlotAnimation> none;
  using Entry = decltype(animations)::value_type;
  auto found = std::ranges::find(animations, std::to_string(symbol), &Entry::first);
  if (found == animations.end()) found = std::ranges::find(animations, "default", &Entry::first);
  return found == animations.end() ? none : found->second;
}

}  // namespace slots
