#include "net/lower.h"
#include "tables/service/plays.h"
#include "tables/service/raises.h"

namespace tables {

std::map<std::string, Routes::Raise>& Routes::All() {
  static std::map<std::string, Raise> routes;
  return routes;
}

void Routes::Add(const std::string& message, Raise raise) { All()[net::Lower(message)] = std::move(raise); }

bool Routes::Follow(const google::protobuf::Any& pushed) {
  const auto& url = pushed.type_url();
  const auto slash = url.find('/');
  if (slash == url.npos) return false;
  const auto route = All().find(net::Lower(url.substr(slash + 1, url.find('/', slash + 1) - slash - 1)));
  if (route == All().end()) return false;
  route->second(pushed);
  return true;
}

std::map<std::string, States::Make>& States::All() {
  static std::map<std::string, Make> states;
  return states;
}

std::map<std::string, std::vector<std::string>>& States::Messages() {
  static std::map<std::string, std::vector<std::string>> messages;
  return messages;
}

}  // namespace tables
