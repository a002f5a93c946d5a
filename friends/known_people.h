#pragma once
#include <map>
#include <set>
#include <string>

#include "engine/app.h"
#include "engine/signal.h"
#include "friends/presence_session.h"

namespace friends {

// Names and faces of players whom a list knows only by their ids. Each is asked for once, when their row comes into
// view, and again on the next screen: they may have another by then. The old one is shown until that is known.
class KnownPeople : public engine::Service {
 public:
  KnownPeople();

  // Without a name while that is on its way.
  Person Find(const std::string& userId);
  void OnLearnt(engine::Owner* owner, std::function<void()> action) { m_learnt.Add(owner, std::move(action)); }

 private:
  std::map<std::string, Person> m_people;
  std::set<std::string> m_asked;
  engine::Signal<> m_learnt;
};

}  // namespace friends
