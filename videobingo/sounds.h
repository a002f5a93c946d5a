#pragma once

namespace videobingo {

enum class Heard { Click, Ball, Marked, Chance, Star, BarIsFull, Prize, Turn, Choose, Step, Shown, Collected, Nothing };

// The clip that belongs to what happens; the later a number is marked, the higher it sounds.
const char* ClipOf(Heard what, int times = 0);

}  // namespace videobingo
