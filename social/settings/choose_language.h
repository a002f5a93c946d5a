#pragma once
#include <string>

namespace social {

// The player has chosen another language: the whole app speaks it at once, and the account keeps it.
void ChooseLanguage(const std::string& language);

}  // namespace social
