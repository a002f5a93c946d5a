#include "liveops/jackpot_service.h"

#include "net/logged.h"
#include "net/network.h"
#include "net/session_service.h"
#include "quillongames/api/jackpot/jackpot.rpc.h"

namespace liveops {

void JackpotService::Read(const quillongames::api::jackpot::ReadRequest& request,
                          engine::Reply<quillongames::api::jackpot::ReadResponse> reply) {
  Get<net::Network>().Call<rpc::JackpotService::Read>(
      request, net::Metadata::Sharded(Get<net::SessionService>().UserId()),
      net::Logged(this, "JackpotServiceMobile: error in Read request: ", std::move(reply)));
}

}  // namespace liveops
