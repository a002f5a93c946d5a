#include "tables/lobby/mode_card.h"

#include <QtCore/QRandomGenerator>
#include <algorithm>

#include "core/storage/player_pref_service.h"
#include "tables/lobby/shared_data.h"

namespace tables {
namespace {

core::PlayerPrefService& Preferences() { return engine::App::Current().Get<core::PlayerPrefService>(); }
bool HasAny(const ModeCard::Selector& selector) {
  return !selector.Names.empty() && selector.Names.back() == ModeCard::Any;
}

}  // namespace

ModeCard::ModeCard(const GameRecord& game, const Seating* seating, Bets bets, int64_t chips)
    : m_game(game), m_seating(seating), m_name(seating ? seating->Name : "create"), m_chips(chips) {
  for (const auto& option : game.Offer.Options) {
    if (seating && seating->Chosen.contains(option.Id)) continue;
    Selector selector{.Id = option.Id, .Names = option.Names, .With = option.With};
    if (bets == Bets::VIP && game.AccessTo)
      std::erase_if(selector.Names, [&](const std::string& name) {
        return !game.IsVipAccess({.Names = {{option.Id, name}}});
      });
    // Whoever looks for company need not care for every detail; whoever makes a table has to say what is played.
    if (seating && option.Names.size() > 1) selector.Names.emplace_back(Any);
    selector.Count = selector.Names.size();
    m_selectors.push_back(std::move(selector));
  }
  if (bets == Bets::Ranges) m_ranges = game.Offer.Ranges;
  if (m_ranges.empty())
    std::copy_if(game.Offer.Bets.begin(), game.Offer.Bets.end(), std::back_inserter(m_bets),
                 [&](uint32_t bet) { return bets != Bets::VIP || game.IsVip(bet); });
  if (const size_t count = m_ranges.empty() ? m_bets.size() : m_ranges.size())
    m_selectors.push_back({.Id = Bet, .Count = count});

  for (auto& selector : m_selectors) {
    const auto& choices = engine::App::Current().Get<SharedData>().Choices;
    const auto chosen = choices.find(KeyOf(selector));
    if (chosen != choices.end())
      selector.Index = chosen->second;
    else if (HasAny(selector))
      selector.Index = selector.Count - 1;
    else
      selector.Index =
          std::min(size_t(std::max<int64_t>(0, Preferences().GetInt(KeyOf(selector)))), selector.Count - 1);
  }
  Settle();
}

std::string ModeCard::KeyOf(const Selector& selector) const { return m_game.Id + "_" + selector.Id + "_" + m_name; }

// What "any" stands for, if it comes to that.
void ModeCard::Settle() {
  for (auto& selector : m_selectors) {
    if (selector.Id == Bet) {
      selector.IsAtStart = selector.Index == 0;
      selector.IsAtEnd = selector.Index + 1 == selector.Count;
      continue;
    }
    const bool isAny = selector.Names[selector.Index] == Any;
    selector.Drawn =
        selector.Names[isAny ? size_t(QRandomGenerator::global()->bounded(int(selector.Count) - 1)) : selector.Index];
    // Who wants 60 points and any mode means one that has points.
    for (auto& owner : m_selectors)
      if (!isAny && owner.Id == selector.With.first && owner.Names[owner.Index] == Any)
        owner.Drawn = selector.With.second;
  }
}

bool ModeCard::Counts(const Selector& selector) const {
  const auto* owner = Find(selector.With.first);
  if (!owner) return true;
  const std::string& name = owner->Names[owner->Index];
  return name == Any || name == selector.With.second;
}

const ModeCard::Selector* ModeCard::Find(const std::string& id) const {
  const auto found =
      std::find_if(m_selectors.begin(), m_selectors.end(), [&](const auto& one) { return one.Id == id; });
  return found == m_selectors.end() ? nullptr : &*found;
}

void ModeCard::Step(const std::string& id, int by) {
  auto* selector = const_cast<Selector*>(Find(id));
  if (!selector) return;
  const auto count = int(selector->Count);
  const int next = int(selector->Index) + by;
  selector->Index = size_t(id == Bet ? std::clamp(next, 0, count - 1) : (next + count) % count);
  Settle();
  m_freeBet = 0;
  Preferences().SetInt(KeyOf(*selector), int64_t(selector->Index));
  if (HasAny(*selector)) engine::App::Current().Get<SharedData>().Choices[KeyOf(*selector)] = selector->Index;
  if (id == Bet) Preferences().SetInt("TRACK_BET", BetAmount());
}

std::pair<uint32_t, uint32_t> ModeCard::Interval() const {
  const auto* selector = Find(Bet);
  if (!selector) return {};
  if (m_ranges.empty()) return {m_bets[selector->Index], m_bets[selector->Index]};
  const uint32_t top = m_ranges[selector->Index].Top;
  const uint32_t floor = selector->Index == 0 ? 0 : m_ranges[selector->Index - 1].Top;
  const auto& bets = m_game.Offer.Bets;
  const auto lowest = std::find_if(bets.begin(), bets.end(), [&](uint32_t bet) { return bet > floor; });
  return {lowest == bets.end() ? top : *lowest, top};
}

void ModeCard::SetFreeBet(uint32_t paid) {
  m_freeBet = 0;
  for (const uint32_t bet : m_game.Offer.Bets)
    if (bet <= paid) m_freeBet = std::max(m_freeBet, bet);
}

uint32_t ModeCard::BetAmount() const {
  if (m_freeBet) return m_freeBet;
  const auto [lowest, top] = Interval();
  if (m_chips >= top) return top;
  uint32_t best = top;  // too dear as well, and the shop says so
  for (const uint32_t bet : m_game.Offer.Bets)
    if (bet >= lowest && bet <= top && bet <= m_chips) best = bet;
  return best;
}

rules::Choice ModeCard::Choice() const {
  rules::Choice choice;
  if (m_seating) choice.Names = m_seating->Chosen;
  for (const auto& selector : m_selectors)
    if (selector.Id != Bet) choice.Names[selector.Id] = selector.Drawn;
  choice.Bet = BetAmount();
  return m_game.Offer.Meant(choice);
}

std::string ModeCard::ActionName(const char* what) const {
  for (const auto& [part, button] : {std::pair("1vs1", "1v1"), std::pair("2vs2", "2v2"), std::pair("UpTo4", "up4")})
    if (m_name.find(part) != m_name.npos) return std::string("lobby.button.") + button + "." + what;
  return {};
}

std::map<std::string, std::string> ModeCard::Options() const {
  std::map<std::string, std::string> options;
  if (m_seating) options = m_seating->Chosen;
  const auto drawn = Choice();
  for (const auto& selector : m_selectors) {
    if (selector.Id == Bet) {
      options[Bet] = m_game.Offer.RangeOf(BetAmount());
    } else if (drawn.Names.contains(selector.Id)) {
      options[selector.Id] = selector.Names[selector.Index];
      options[selector.Id + "_create"] = selector.Drawn;
    }
  }
  return options;
}

}  // namespace tables
