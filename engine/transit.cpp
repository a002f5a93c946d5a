#include "engine/transit.h"

namespace engine {

Transit& Transit::Watch() {
  static Transit transit;  // gRPC's threads report to it until the process ends
  return transit;
}

void Transit::Start(bool watched) {
  std::lock_guard lock(m_mutex);
  m_watched = watched;
  m_parcels.clear();
}

bool Transit::IsWatched() const {
  std::lock_guard lock(m_mutex);
  return m_watched;
}

uint64_t Transit::Send(std::string what) {
  std::lock_guard lock(m_mutex);
  if (!m_watched) return 0;
  m_parcels[++m_last].What = std::move(what);
  return m_last;
}

template <class Change>
void Transit::With(uint64_t parcel, Change change) {
  if (parcel == 0) return;
  std::lock_guard lock(m_mutex);
  const auto found = m_parcels.find(parcel);
  if (found != m_parcels.end()) change(found->second);
}

void Transit::Rest(uint64_t parcel) {
  With(parcel, [](Parcel& one) { one.Rests = true; });
}
void Transit::Travel(uint64_t parcel) {
  With(parcel, [](Parcel& one) { one.Rests = false; });
}
void Transit::Pushed(uint64_t parcel, int64_t count) {
  With(parcel, [count](Parcel& one) { one.OnTheWay += count; });
}
void Transit::Handled(uint64_t parcel, int64_t count) {
  With(parcel, [count](Parcel& one) { one.OnTheWay -= count; });
}
void Transit::End(uint64_t parcel) {
  std::lock_guard lock(m_mutex);
  const auto found = m_parcels.find(parcel);
  if (found == m_parcels.end()) return;
  if (!found->second.IsTaken) {
    m_parcels.erase(found);
    return;
  }
  found->second.IsOver = true;
  found->second.Rests = false;
}

void Transit::Take(uint64_t parcel) {
  With(parcel, [](Parcel& one) { one.IsTaken = true; });
}

void Transit::Leave(uint64_t parcel) {
  std::lock_guard lock(m_mutex);
  const auto found = m_parcels.find(parcel);
  if (found == m_parcels.end()) return;
  found->second.IsTaken = false;
  if (found->second.IsOver) m_parcels.erase(found);
}

bool Transit::Rests(uint64_t parcel) const {
  std::lock_guard lock(m_mutex);
  const auto found = m_parcels.find(parcel);
  return found != m_parcels.end() && found->second.Rests;
}

std::string Transit::Travelling() const {
  std::lock_guard lock(m_mutex);
  std::string travelling;
  for (const auto& [number, parcel] : m_parcels)
    if (!parcel.Rests || parcel.OnTheWay > 0)
      travelling += (travelling.empty() ? "#" : ", #") + std::to_string(number) + ' ' + parcel.What;
  return travelling;
}

}  // namespace engine
