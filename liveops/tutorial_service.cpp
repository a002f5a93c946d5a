#include "liveops/tutorial_service.h"

#include "net/network.h"
#include "quillongames/api/game/tutorial/tutorial.rpc.h"

namespace liveops {

using engine::Reply;
using engine::Result;

void TutorialService::Start(const tutorial::StartRequest& request, Reply<tutorial::StartResponse> reply) {
  if (m_status != Status::None)
    return reply.Fail(engine::Status::FailedPrecondition, "another tutorial call is on its way");
  m_status = Status::Starting;
  Get<net::Network>().Call<rpc::GameTutorialService::Start>(
      request, net::Metadata::RandomlySharded(), {this, [this, reply](const Result<tutorial::StartResponse>& answer) {
                                                    m_status = Status::None;
                                                    reply(answer);
                                                  }});
}

void TutorialService::Finish(const tutorial::FinishRequest& request, Reply<tutorial::FinishResponse> reply) {
  if (m_status == Status::Finishing) return reply.Succeed({});
  m_status = Status::Finishing;
  Get<net::Network>().Call<rpc::GameTutorialService::Finish>(
      request, net::Metadata::RandomlySharded(), {this, [this, reply](const Result<tutorial::FinishResponse>& answer) {
                                                    m_status = Status::None;
                                                    if (!answer) qWarning("[TutorialService] %s", answer.Error.c_str());
                                                    reply.Succeed(answer.Data);
                                                  }});
}

}  // namespace liveops
