#pragma once
#include <QtCore/QDebug>
#include <utility>

#include "engine/reply.h"

namespace net {

// The same reply, with a line in the log when the call fails: `Logged(this, "Error GetCities : ", reply)`.
template <class Response>
engine::Reply<Response> Logged(engine::Owner* owner, const char* failure, engine::Reply<Response> reply) {
  return {owner, [failure, reply = std::move(reply)](const engine::Result<Response>& answer) {
            if (!answer) qWarning("%s%s", failure, answer.Error.c_str());
            reply(answer);
          }};
}

}  // namespace net
