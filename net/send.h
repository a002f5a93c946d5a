#pragma once
#include "net/logged.h"
#include "net/network.h"

namespace net {

// A service's call, with a line in the log if it fails:
//   Send<rpc::Images::DeletePhoto>(this, "Error deleting photo: ", request, Metadata::Session(), reply);
template <class Method>
void Send(engine::Owner* owner, const char* failure, const typename Method::Request& request, Metadata metadata,
          engine::Reply<typename Method::Response> reply, CallOptions options = {}) {
  engine::App::Current().Get<Network>().Call<Method>(request, std::move(metadata),
                                                     Logged(owner, failure, std::move(reply)), options);
}

}  // namespace net
