#pragma once
#include <cstdint>

#include "quillongames/api/liveops/operation.pb.h"

namespace localportal {

// The slice that a player's wheel stops on at this turn, the first being 0: the same however often it is asked for. The
// bigger the prize, the rarer. Wheels of another kind have a series of their own.
int SliceOf(const quillongames::api::liveops::ShowRoulette& wheel, int64_t turn, int64_t player, int kind = 0);

// How the paid wheel is dressed on a day, and until when, in seconds since 1970.
struct Season {
  using Skin = quillongames::api::liveops::ShowSuperDailyBonus::Skin;
  Skin Dress = quillongames::api::liveops::ShowSuperDailyBonus::SKIN_NORMAL;
  int64_t EndsAt = 0;  // 0 if it has no end
};
Season SeasonAt(int64_t seconds);

}  // namespace localportal
