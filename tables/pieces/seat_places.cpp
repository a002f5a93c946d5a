#include "tables/pieces/seat_places.h"

namespace tables {
namespace {

constexpr double RightHalf = 1300;  // there the cards are held on the other side

}  // namespace

std::vector<QPointF> SeatPlaces::Around(int players) {
  const QPointF me = Mine(), left(30, 330), top(835, 14), right(1640, 330);
  switch (players) {
    case 1:
      return {me};
    case 2:
      return {me, top};
    case 3:
      return {me, left, right};
    case 4:
      return {me, left, top, right};
    case 5:
      return {me, left, {500, 14}, {1170, 14}, right};
    case 6:
      return {me, left, {440, 14}, top, {1230, 14}, right};
    default:
      return {};
  }
}

QVariantList SeatPlaces::around(int players) const {
  QVariantList places;
  for (const QPointF& place : Around(players)) places.append(place);
  return places;
}

Place SeatPlaces::HandOf(int seat, int players) {
  const auto places = Around(players);
  if (seat < 0 || size_t(seat) >= places.size()) return {960, 540, 62};
  const QPointF& at = places[size_t(seat)];
  return {at.x() + (at.x() > RightHalf ? 37 : 213), at.y() + 92, 62};
}

}  // namespace tables
