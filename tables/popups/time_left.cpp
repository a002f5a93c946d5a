#include "tables/popups/time_left.h"

namespace tables {

std::string TimeLeft(int64_t seconds) {
  const int64_t days = seconds / 86400, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
  std::string text;
  if (days > 0) text += std::to_string(days) + "d ";
  if (!text.empty() || hours > 0) text += std::to_string(hours) + "h ";
  if (!text.empty() || minutes > 0) text += std::to_string(minutes) + "m ";
  return text + std::to_string(seconds % 60) + "s";
}

}  // namespace tables
