#pragma once
#include <QtCore/QString>

#include "core/described.h"

namespace economy {

// What a PackTile shows.
struct ShownPack {
  int heap = 1;  // from 1 to 6
  QString chips, before, more, price, ribbon, hue;
  FIELDS(heap, chips, before, more, price, ribbon, hue)
};

}  // namespace economy
