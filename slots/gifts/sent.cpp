#include "slots/gifts/sent.h"

#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/texts/text_table.h"

namespace slots {

using shell::operator""_text;

void TellSent(const engine::Result<SendGifts::Answer>& told, const std::map<std::string, std::string>& names) {
  if (!told) return shell::Toast(shell::WhyNot(told, "SLOTS_GIFTS_NOT_SENT"_text), false);
  const auto& rejected = told.Data.RejectedUsers;
  if (rejected.empty()) return shell::Toast("SLOTS_GIFTS_SENT"_text, true);
  std::string listed;
  for (const auto& id : rejected)
    if (const auto name = names.find(id); name != names.end()) listed += (listed.empty() ? "" : ", ") + name->second;
  if (listed.empty()) return shell::Toast("SLOTS_GIFTS_NOT_SENT"_text, false);
  std::string message = shell::MobileLocalization::Get("SLOTS_GIFTS_HAD_TODAY"_text, listed);
  if (!told.Data.GiftedUsers->empty()) message += "\n" + shell::MobileLocalization::Get("SLOTS_GIFTS_OTHERS"_text);
  shell::Ask({.title = "SLOTS_GIFTS"_text, .description = message, .success = "ACCEPT"_text});
}

}  // namespace slots
