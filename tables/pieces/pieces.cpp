#include "tables/pieces/pieces.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <optional>

#include "engine/loop.h"

namespace tables {
namespace {

enum Role { Picture = Qt::UserRole, X, Y, Width, Angle, Level, Lit, Dimmed, CanTouch, Gone, Ribbon, Duration, Delay };

constexpr std::array Names = {"picture",  "placeX",   "placeY", "cardWidth", "angle",    "level", "isLit",
                              "isDimmed", "canTouch", "isGone", "ribbon",    "duration", "delay"};

constexpr double SecondsOfDoubleTouch = 0.4;
constexpr double SamePlace = 40;  // in the fullest hand the next card is further away

}  // namespace

QHash<int, QByteArray> Pieces::roleNames() const {
  QHash<int, QByteArray> names;
  for (size_t i = 0; i < Names.size(); ++i) names[Role::Picture + int(i)] = Names[i];
  return names;
}

QVariant Pieces::data(const QModelIndex& index, int role) const {
  if (index.row() < 0 || size_t(index.row()) >= m_looks.size()) return {};
  const Look& look = m_looks[size_t(index.row())];
  switch (role) {
    case Role::Picture:
      return QString::fromStdString(look.Picture);
    case Role::X:
      return look.At.X;
    case Role::Y:
      return look.At.Y;
    case Role::Width:
      return look.At.Width;
    case Role::Angle:
      return look.At.Angle;
    case Role::Level:
      return look.At.Level;
    case Role::Lit:
      return look.IsLit;
    case Role::Dimmed:
      return look.IsDimmed;
    case Role::CanTouch:
      return look.IsTouchable;
    case Role::Gone:
      return look.IsGone;
    case Role::Ribbon:
      return QString::fromStdString(look.Ribbon);
    case Role::Duration:
      return int(look.Seconds * 1000);
    case Role::Delay:
      return int(look.Delay * 1000);
    default:
      return {};
  }
}

void Pieces::Follow(const std::vector<Spot>& wanted, int deck) {
  if (m_spots.size() < wanted.size()) m_spots.resize(wanted.size(), Spot{0, deck});
  std::vector<std::optional<Spot>> next(m_spots.size());
  std::vector<bool> isDone(wanted.size());
  const auto take = [&](auto suits) {
    for (size_t i = 0; i < wanted.size(); ++i)
      for (size_t item = 0; item < m_spots.size() && !isDone[i]; ++item)
        if (!next[item] && suits(m_spots[item], wanted[i])) {
          next[item] = wanted[i];
          isDone[i] = true;
        }
  };
  // Two decks hold each face twice: the one that lies there already stays.
  take([](const Spot& was, const Spot& is) {
    return is.Face && was.Face == is.Face && was.Pile == is.Pile && was.Index == is.Index;
  });
  take([](const Spot& was, const Spot& is) { return is.Face && was.Face == is.Face && was.Pile == is.Pile; });
  take([](const Spot& was, const Spot& is) { return is.Face && was.Face == is.Face; });
  take([](const Spot& was, const Spot& is) {
    return was.Pile == is.Pile && was.Index == is.Index && !(was.Face && is.Face);
  });
  take([](const Spot& was, const Spot& is) { return !was.Face && was.Pile == is.Pile; });
  take([](const Spot& was, const Spot& is) { return was.Pile == is.From; });
  take([](const Spot& was, const Spot& is) { return !was.Face && was.Pile % 10 == is.Pile % 10; });  // the same seat
  take([deck](const Spot& was, const Spot&) { return !was.Face && was.Pile == deck; });
  take([](const Spot& was, const Spot&) { return !was.Face; });
  take([](const Spot&, const Spot&) { return true; });
  std::map<int, std::vector<size_t>> coming;
  for (size_t item = 0; item < m_spots.size(); ++item)
    if (next[item] && next[item]->Pile != m_spots[item].Pile) coming[next[item]->Pile].push_back(item);
  for (auto& [_, items] : coming) {
    std::ranges::stable_sort(items, {}, [&](size_t item) { return std::pair(m_spots[item].Index, next[item]->Index); });
    for (size_t i = 0; i < items.size(); ++i) next[items[i]]->Comes = int(i);
  }
  for (size_t item = 0; item < m_spots.size(); ++item) m_spots[item] = next[item].value_or(Spot{0, deck});
}

void Pieces::SetLooks(std::vector<Look> looks, bool isStill) {
  m_isStill = isStill || m_looks.empty();
  Q_EMIT stillChanged();
  const int before = int(m_looks.size());
  if (int(looks.size()) > before) {
    beginInsertRows({}, before, int(looks.size()) - 1);
    m_looks.insert(m_looks.end(), looks.begin() + before, looks.end());
    endInsertRows();
  }
  for (int item = 0; item < before; ++item) {
    if (m_looks[size_t(item)] == looks[size_t(item)]) continue;
    m_looks[size_t(item)] = std::move(looks[size_t(item)]);
    // How it moves is known before it does.
    Q_EMIT dataChanged(index(item), index(item), {Role::Duration, Role::Delay});
    Q_EMIT dataChanged(index(item), index(item));
  }
  m_isStill = false;
  Q_EMIT stillChanged();
}

void Pieces::touch(int item, QPointF at) {
  const double now = engine::Loop::Current().RealTime();
  const QPointF way = at - std::exchange(m_finger, at);
  m_isDouble = now < std::exchange(m_touchedAt, now) + SecondsOfDoubleTouch && std::hypot(way.x(), way.y()) < SamePlace;
  if (Touched) Touched(item);
}
QList<int> Pieces::pick(int item) {
  if (Picked && !Picked(item)) return {};
  QList<int> all{item};
  if (m_looks.at(size_t(item)).IsLit)
    for (int i = 0; i < rowCount(); ++i)
      if (i != item && m_looks[size_t(i)].IsLit && m_looks[size_t(i)].IsTouchable) all.append(i);
  std::ranges::stable_sort(all, {}, [this](int one) { return m_looks[size_t(one)].At.X; });
  return all;
}
void Pieces::drag(int item, QPointF at) {
  if (Dragged) Dragged(item, at);
}
void Pieces::drop(int item, QPointF at) {
  if (Dropped) Dropped(item, at);
}

}  // namespace tables
