#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace portal {

// How the reward screens write numbers and the seconds that are left.

std::string TwoDigits(int64_t number);
// Puts a value wherever the text names its place.
void Replace(std::string& text, std::string_view place, const std::string& value);

// In two units of the player's language: 1d 2h, 5h 0m, 59s. Empty when there is nothing left.
std::string InTwoUnits(int64_t seconds);
// Puts hours and minutes into a text such as "Next in {00}h {00}m"; in the last hour, minutes and seconds.
std::string IntoTemplate(std::string text, int64_t seconds);
// All of it: 01d. 02h:03m:04s. Empty when there is nothing left.
std::string InFull(int64_t seconds);

}  // namespace portal
