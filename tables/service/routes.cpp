#include "net/lower.h"
#include "tables/service/plays.h"
#include "tables/service/raises.h"

namespace tables {

namespace {

std::vector<std::pair<Routes::Type, Routes::Raise>>& Declared() {
  static std::vector<std::pair<Routes::Type, Routes::Raise>> declared;
  return declared;
}

const std::map<std::string, Routes::Raise>& Named() {
  static const auto named = [] {
    std::map<std::string, Routes::Raise> routes;
    for (const auto& [message, raise] : Declared()) routes[net::Lower(message()->full_name())] = raise;
    return routes;
  }();
  return named;
}

}  // namespace

void Routes::Add(Type message, Raise raise) { Declared().emplace_back(message, raise); }

bool Routes::Follow(const google::protobuf::Any& pushed) {
  const auto& url = pushed.type_url();
  const auto slash = url.find('/');
  if (slash == url.npos) return false;
  const auto route = Named().find(net::Lower(url.substr(slash + 1, url.find('/', slash + 1) - slash - 1)));
  if (route == Named().end()) return false;
  route->second(pushed);
  return true;
}

std::map<std::string, States::Make>& States::All() {
  static std::map<std::string, Make> states;
  return states;
}

std::map<std::string, States::Names>& States::Messages() {
  static std::map<std::string, Names> messages;
  return messages;
}

}  // namespace tables
