#pragma once
#include "bingo/bingo_on_stage.h"
#include "bingo/company/bingo_company.h"
#include "localportal/bingo/talk.h"

namespace bingo {

// In a room with others.
struct BingoCompanyStory : BingoStory {
  BingoCompany& Company() { return stage.Get<BingoCompany>(); }
  localportal::BingoTalk& Talk() { return Hall().With<localportal::BingoTalk>(); }
  localportal::Residents& People() { return stage.Portal().Get<localportal::Residents>(); }

  void Write(const std::string& text) {
    stage.Type("INP_Writer", text);
    stage.Press(Qt::Key_Return);
    stage.Run({0.5});
  }
  // Somebody who lives here and is in the room.
  int64_t Neighbour() {
    for (const int64_t one : Hall().PeopleIn(Client().Place().In()))
      if (People().IsResident(one) && !Talk().IsModerator(one)) return one;
    return 0;
  }
  // The row of the players' page where they stand.
  int RowOf(int64_t who) {
    const auto rows = UsersListOf(Company().Users, Client().Account(), {}, UsersOrder::Name, false);
    const auto found = std::ranges::find(rows, std::to_string(who), &UsersListRow::id);
    return int(found - rows.begin());
  }
  std::string LastLine(const std::string& with = {}) {
    const auto& lines = Company().Feed()->With(with).Lines;
    return lines.empty() ? std::string() : lines.back().messageText;
  }
  // Somebody may have said something since.
  bool IsTold(const std::string& key) {
    return std::ranges::any_of(Company().Feed()->With({}).Lines,
                               [&](const auto& line) { return line.News.key == key; });
  }
  void OpenChat() {
    stage.Click("BTN_BingoChat");
    stage.Run({0.8});
  }
};

}  // namespace bingo
