#pragma once
#include <functional>
#include <optional>
#include <string>

#include "rules/bingo_company_messages.h"
#include "tables/frame/facts.h"

namespace bingo {

// What a moderator's deed says to this reader: three notices come of each, for whom it concerns, for who did it and for
// all others. None if this one is not for them.
std::optional<tables::Line> NoticeFor(const rules::bingo::EventMessage& told, const std::string& me,
                                      const std::function<std::string(const std::string& id)>& nameOf);

// Why the player was led out, and for how long.
std::string KickedText(int minutes);

// "45 s" or, from a minute on, "2 min".
std::string Duration(int seconds);

}  // namespace bingo
