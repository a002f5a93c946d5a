#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace login {

// Keeps a form from waiting forever: a call that takes too long ends as if the connection were lost. An answer after
// that is dropped.
//   login.LoginVeltrajuegos(name, password, Get<Patience>().Limit(engine::Reply<OnLoginEvent>{this, …}));
class Patience : public engine::Service {
 public:
  static constexpr double TIME_OUT_DELAY = 20;

  template <class T>
  engine::Reply<T> Limit(engine::Reply<T> reply) {
    GiveUp(reply);
    return reply;
  }

 private:
  template <class T>
  engine::Routine GiveUp(engine::Reply<T> reply) {
    co_await engine::RealSeconds(TIME_OUT_DELAY);
    auto late = engine::Result<T>::Failure(engine::Status::DeadlineExceeded, "Nobody answers");
    late.MayHaveHappened = true;
    reply(late);
  }
};

}  // namespace login
