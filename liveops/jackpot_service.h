#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/jackpot/jackpot.pb.h"

namespace liveops {

using OnReadResponse = engine::Result<quillongames::api::jackpot::ReadResponse>;

// Reads how much a jackpot holds, and who won it last.
class JackpotService : public engine::Service {
 public:
  void Read(const quillongames::api::jackpot::ReadRequest& request,
            engine::Reply<quillongames::api::jackpot::ReadResponse> reply);
};

}  // namespace liveops
