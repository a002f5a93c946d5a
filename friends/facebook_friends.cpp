#include "friends/facebook_friends.h"

#include "engine/app.h"
#include "engine/preferences.h"

namespace friends {
namespace {

engine::Preferences& OnDevice() { return engine::App::Current().Get<engine::Preferences>(); }

// The records, which stand with ";" between them. A name may hold one, too.
std::vector<std::string> Records(const std::string& text) {
  std::vector<std::string> records(1);
  bool isInText = false;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == ';' && !isInText) {
      records.emplace_back();
      continue;
    }
    if (text[i] == '"') isInText = !isInText;
    records.back() += text[i];
    if (isInText && text[i] == '\\' && i + 1 < text.size()) records.back() += text[++i];
  }
  return records;
}

}  // namespace

void FacebookFriends::Keep(const std::vector<FBFriend>& friends) {
  std::string text;
  for (const auto& one : friends) text += (text.empty() ? "" : ";") + core::ToJson(one);
  OnDevice().SetString(Key, text);
}

std::vector<FBFriend> FacebookFriends::Read() {
  std::vector<FBFriend> friends;
  for (const auto& record : Records(OnDevice().GetString(Key)))
    if (FBFriend one; core::FromJson(record, one) && !one.id.empty()) friends.push_back(std::move(one));
  return friends;
}

void FacebookFriends::Forget() { OnDevice().Delete(Key); }

}  // namespace friends
