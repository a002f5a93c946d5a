#pragma once
#include <optional>
#include <string>

#include "engine/app.h"
#include "engine/loop.h"
#include "engine/reply.h"
#include "engine/signal.h"

namespace friends {

// Counts what changes between the player and others, here or elsewhere, so that no kept answer outlives it.
class FriendshipChanges : public engine::Service {
 public:
  FriendshipChanges();

  void Note();
  void OnNote(engine::Owner* owner, std::function<void()> action) { m_onNote.Add(owner, std::move(action)); }
  // The answers that hold now: those of the same player since the last change.
  std::string Era() const;

  // The same reply, noting a change first if the call has succeeded, or may have.
  template <class Response>
  engine::Reply<Response> Noting(engine::Reply<Response> reply) {
    return {this, [this, reply = std::move(reply)](const engine::Result<Response>& answer) {
              if (answer || answer.MayHaveHappened) Note();
              reply(answer);
            }};
  }

 private:
  int m_count = 0;
  engine::Signal<> m_onNote;
};

// The last answer to a question about friendships, which saves the next one a call.
//   if (!m_friends.Answers(reply)) GetFriends(reply);
template <class Response>
class KeptAnswer {
 public:
  static constexpr double SECONDS_TO_SUPPORT_CACHED_DATA = 300;

  // Whether there is one, which the reply then has got.
  bool Answers(const engine::Reply<Response>& reply) const {
    if (!m_answer || m_era != Changes().Era() ||
        engine::Loop::Current().RealTime() - m_came >= SECONDS_TO_SUPPORT_CACHED_DATA)
      return false;
    reply.Succeed(*m_answer);
    return true;
  }

  // The same reply, whose success is kept here unless something changes before it comes.
  engine::Reply<Response> Keeping(engine::Owner* owner, engine::Reply<Response> reply) {
    return {owner, [this, era = Changes().Era(), reply = std::move(reply)](const engine::Result<Response>& answer) {
              if (answer && era == Changes().Era()) {
                m_answer = answer.Data;
                m_era = era;
                m_came = engine::Loop::Current().RealTime();
              }
              reply(answer);
            }};
  }

 private:
  static FriendshipChanges& Changes() { return engine::App::Current().Get<FriendshipChanges>(); }

  std::optional<Response> m_answer;
  std::string m_era;
  double m_came = 0;
};

}  // namespace friends
