#include "slots/machine/reels_on_screen.h"

#include <algorithm>
#include <random>

namespace slots {
namespace {

constexpr double NotYet = 1e18, SecondsOfQuickStop = 0.1;

}  // namespace

void ReelsOnScreen::Begin(const Look& look, std::vector<std::vector<int>> strips) {
  m_look = &look;
  for (int reel = 0; reel < look.reelCount; ++reel) {
    m_reels.emplace_back(strips[size_t(reel)], look.RowsOf(reel, false));
    m_views.push_back(std::make_unique<ReelView>());
  }
  m_strips = std::move(strips);
  m_awaitedFrom.assign(m_reels.size(), NotYet);
  SetFree(false);
  ShowFresh(1);
}

QVariantList ReelsOnScreen::Views() const {
  QVariantList views;
  for (const auto& view : m_views) views.append(QVariant::fromValue(view.get()));
  return views;
}

std::vector<int> ReelsOnScreen::RowsNow() const {
  std::vector<int> rows;
  for (int reel = 0; reel < m_look->reelCount; ++reel) rows.push_back(m_look->RowsOf(reel, m_isFree));
  return rows;
}

void ReelsOnScreen::SetFree(bool isFree) {
  m_isFree = isFree;
  m_fall.SetRows(RowsNow());
  const auto& lower =
      isFree && !m_look->reelOffsetYFreeSpins.empty() ? m_look->reelOffsetYFreeSpins : m_look->reelOffsetY;
  for (size_t reel = 0; reel < m_views.size(); ++reel) {
    m_views[reel]->Rows = m_look->RowsOf(int(reel), isFree);
    m_views[reel]->Lower = reel < lower.size() ? -lower[reel] / m_look->slotHeight : 0;
  }
}

void ReelsOnScreen::SetStrips(std::vector<std::vector<int>> strips) {
  if (strips.size() != m_reels.size() || std::ranges::any_of(strips, &std::vector<int>::empty)) return;
  for (size_t reel = 0; reel < strips.size(); ++reel) m_reels[reel].SetStrip(strips[reel]);
  m_strips = std::move(strips);
}

void ReelsOnScreen::SetPictures(std::map<int, QString> pictures) {
  m_pictures = std::move(pictures);
  if (!m_look) return;
  for (auto& view : m_views) view->Cells.clear();
  Step(NotYet);
}

void ReelsOnScreen::Hold(const std::set<int>& reels) {
  m_held = reels;
  for (size_t reel = 0; reel < m_views.size(); ++reel) {
    m_views[reel]->IsHeld = reels.contains(int(reel));
    Q_EMIT m_views[reel]->changed();
  }
}

void ReelsOnScreen::Start(double now) {
  m_started = now;
  m_result.clear();
  m_awaited.clear();
  m_begun.clear();
  m_still = m_landed = m_held;
  m_awaitedFrom.assign(m_reels.size(), NotYet);
  m_isIn = false;
  for (size_t reel = 0; reel < m_views.size(); ++reel) Fill(int(reel), false);
  if (m_look->Falls()) return m_fall.Out(now, m_look->speedConfiguration, Quicker());
  const auto& speed = m_look->speedConfiguration;
  const double units = speed.spinSpeed * 60 * ((Quicker() - 1) * speed.turboSpeedFactor + 1);
  for (int reel = 0; reel < int(m_reels.size()); ++reel)
    if (!m_still.contains(reel))
      m_reels[size_t(reel)].Start(now, {speed.spinStartDuration, units / m_look->slotHeight});
}

void ReelsOnScreen::StopOn(double now, const Symbols& result, const std::set<int>& awaited) {
  m_result = result;
  if (m_look->Falls()) return;  // they come when the others have gone
  const auto& speed = m_look->speedConfiguration;
  double at = std::max(now, m_started + speed.waitUntilStop / Quicker()),
         delay = speed.stopDelayBetweenReels / Quicker();
  for (int reel = 0; reel < int(m_reels.size()); ++reel) {
    if (m_still.contains(reel)) {
      m_reels[size_t(reel)].Show(result[size_t(reel)]);
      continue;
    }
    if (m_held.contains(reel)) {
      m_reels[size_t(reel)].Stop(now, SecondsOfQuickStop, result[size_t(reel)]);
      continue;
    }
    if (awaited.contains(reel)) {
      m_awaited.insert(reel);
      m_awaitedFrom[size_t(reel)] = at + m_look->buildUpDelay / Quicker();
      at += (m_look->buildUpDelay + m_look->buildUpDuration) / Quicker();
    }
    m_reels[size_t(reel)].Stop(at, speed.spinStopDuration * (1 + (speed.stopDurationIncrement - 1) * reel),
                               result[size_t(reel)]);
    at += std::exchange(delay, delay * speed.delayBetweenReelsIncrement);
  }
}

void ReelsOnScreen::StopAtOnce(double now) {
  if (m_result.empty() || m_look->Falls()) return;
  for (const auto& view : m_views)
    if (view->IsAwaited) return;
  m_awaited.clear();
  m_awaitedFrom.assign(m_reels.size(), NotYet);
  for (int reel = 0; reel < int(m_reels.size()); ++reel)
    if (!m_still.contains(reel)) m_reels[size_t(reel)].Stop(now, SecondsOfQuickStop, m_result[size_t(reel)]);
}

void ReelsOnScreen::StopOnBefore(double now) {
  if (m_look->Falls()) {
    m_result = m_resting;
    return;
  }
  for (int reel = 0; reel < int(m_reels.size()); ++reel)
    if (!m_still.contains(reel)) m_reels[size_t(reel)].Stop(now, SecondsOfQuickStop, m_reels[size_t(reel)].Before());
}

bool ReelsOnScreen::IsMoving(double now) const {
  if (m_look->Falls()) return m_fall.RestsAt() > now;
  for (int reel = 0; reel < int(m_reels.size()); ++reel)
    if (!m_still.contains(reel) && m_reels[size_t(reel)].RestsAt() > now) return true;
  return false;
}

std::vector<int> ReelsOnScreen::Step(double now) {
  if (m_look->Falls() && m_fall.IsEmptyAt(now) && !m_result.empty() && !m_isIn && now < NotYet) {
    m_isIn = true;
    m_resting = m_result;
    m_fall.In(now, m_look->speedConfiguration, Quicker());
  }
  std::vector<int> landed;
  for (int reel = 0; reel < int(m_reels.size()); ++reel) {
    ShowReel(reel, now);
    const double lands = m_look->Falls() ? (m_isIn ? m_fall.LandsAt(reel, m_views[size_t(reel)]->Rows - 1) : NotYet)
                                         : m_reels[size_t(reel)].LandsAt();
    if (now < NotYet && now >= lands && m_landed.insert(reel).second) landed.push_back(reel);
  }
  return landed;
}

std::vector<int> ReelsOnScreen::Awaited() {
  std::vector<int> begun;
  for (int reel = 0; reel < int(m_views.size()); ++reel)
    if (m_views[size_t(reel)]->IsAwaited && m_begun.insert(reel).second) begun.push_back(reel);
  return begun;
}

void ReelsOnScreen::ShowReel(int reel, double now) {
  ReelView& view = *m_views[size_t(reel)];
  const bool isAwaited = now >= m_awaitedFrom[size_t(reel)] && now < m_reels[size_t(reel)].LandsAt();
  if (isAwaited != view.IsAwaited) {
    view.IsAwaited = isAwaited;
    Q_EMIT view.changed();
  }
  QStringList cells;
  double sunk = 0;
  if (m_look->Falls()) {
    view.Above.clear();
    const auto& column = size_t(reel) < m_resting.size() ? m_resting[size_t(reel)] : std::vector<int>();
    for (int row = 0; row < view.Rows; ++row) {
      int lowest = row;  // what lies over several cells falls in one piece
      while (lowest + 1 < int(column.size()) && m_look->AreHalves(column[size_t(lowest)], column[size_t(lowest + 1)]))
        ++lowest;
      view.Above.append(now < NotYet ? m_fall.AboveAt(reel, lowest, now) : 0);
      cells.append(row < int(column.size()) ? PictureOf(column[size_t(row)], false) : QString());
    }
    cells.prepend({});
  } else {
    const Reel& tape = m_reels[size_t(reel)];
    const double place = tape.PlaceAt(now);
    const auto lowest = int64_t(std::floor(place));
    const bool isFast = tape.IsFast(now);
    for (int row = view.Rows; row >= 0; --row) cells.append(PictureOf(tape.SymbolOn(lowest + row), isFast));
    sunk = place - double(lowest);
  }
  if (cells != view.Cells) {
    view.Cells = cells;
    Q_EMIT view.cellsChanged();
  }
  view.Sunk = sunk;
  Q_EMIT view.moved();
}

QString ReelsOnScreen::PictureOf(int symbol, bool isFast) const {
  if (!m_look->spaceSymbol.empty() && std::to_string(symbol) == m_look->spaceSymbol) return {};
  QString name;
  if (const auto other = m_pictures.find(symbol); other != m_pictures.end())
    name = other->second;
  else if (const auto* own = m_look->PictureOf(symbol))
    name = QString::fromStdString(*own);
  else  // a machine may know fewer symbols than the platform: any that it has
    name = QString::fromStdString(m_look->symbols[size_t(symbol) % m_look->symbols.size()].second);
  return isFast && !m_look->fakeMotionBlur.empty()
             ? QString::fromStdString(m_look->fakeMotionBlur).replace(QStringLiteral("{0}"), name)
             : name;
}

void ReelsOnScreen::Show(const Symbols& symbols) {
  if (symbols.size() != m_reels.size()) return;
  for (size_t reel = 0; reel < m_reels.size(); ++reel) m_reels[reel].Show(symbols[reel]);
  m_resting = symbols;
  Step(NotYet);
}

void ReelsOnScreen::Change(const CellPlace& cell, int symbol) {
  m_reels[size_t(cell.Reel)].Change(cell.Row, symbol);
  if (size_t(cell.Reel) < m_resting.size() && size_t(cell.Row) < m_resting[size_t(cell.Reel)].size())
    m_resting[size_t(cell.Reel)][size_t(cell.Row)] = symbol;
  Step(NotYet);
}

void ReelsOnScreen::Fill(int reel, bool isFilled) {
  ReelView& view = *m_views[size_t(reel)];
  if (view.IsFilled == isFilled) return;
  view.IsFilled = isFilled;
  Q_EMIT view.changed();
}

// Any place of each strip, as nobody has spun yet. Nothing depends on it.
void ReelsOnScreen::ShowFresh(uint64_t seed) {
  std::minstd_rand chance(uint32_t(seed % 0x7ffffffe) + 1);
  Symbols shown;
  for (int reel = 0; reel < int(m_strips.size()); ++reel) {
    const auto& strip = m_strips[size_t(reel)];
    const size_t from = chance() % strip.size();
    auto& column = shown.emplace_back();
    for (int row = 0; row < m_look->RowsOf(reel, m_isFree); ++row)
      column.push_back(strip[(from + size_t(row)) % strip.size()]);
  }
  Show(shown);
}

Symbols ReelsOnScreen::Shown() const {
  if (m_look->Falls()) return m_resting;
  Symbols shown;
  for (const auto& reel : m_reels) shown.push_back(reel.ShownAt(NotYet));
  return shown;
}

}  // namespace slots
