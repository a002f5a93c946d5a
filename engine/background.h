#pragma once
#include <QtCore/QThreadPool>
#include <functional>
#include <string>

#include "engine/loop.h"
#include "engine/reply.h"
#include "engine/transit.h"

namespace engine {

// Does slow work, such as reading a file, beside the main thread and answers on it. The work touches nothing
// but what it was given.
template <class T>
void InBackground(std::string what, std::function<Result<T>()> work, Reply<T> reply) {
  const uint64_t parcel = Transit::Watch().Send(std::move(what));  // a test waits for it
  QThreadPool::globalInstance()->start([work = std::move(work), reply = std::move(reply), parcel]() mutable {
    auto result = Result<T>::Failure(Status::Internal, "Internal: the work failed");
    Guarded("Background work", [&] { result = work(); });
    Loop::PostIfRunning([result = std::move(result), reply = std::move(reply), parcel] {
      Transit::Watch().End(parcel);
      reply(result);
    });
  });
}

}  // namespace engine
