#include "liveops/tutorial_service.h"

#include "net/logged.h"
#include "net/network.h"
#include "quillongames/api/game/tutorial/tutorial.rpc.h"

namespace liveops {

using engine::Reply;
using engine::Result;

void TutorialService::Start(const tutorial::StartRequest& request, Reply<tutorial::StartResponse> reply) {
  if (m_status != Status::None)
    return reply.Fail(engine::Status::FailedPrecondition, "another tutorial call is on its way");
  m_status = Status::Starting;
  const Reply<tutorial::StartResponse> started(this, [this, reply](const Result<tutorial::StartResponse>& answer) {
    m_status = Status::None;
    reply(answer);
  });
  Get<net::Network>().Call<rpc::GameTutorialService::Start>(
      request, net::Metadata::RandomlySharded(),
      net::Logged(this, "[TutorialServiceMobile]: error trying to use Start: ", started));
}

void TutorialService::Finish(const tutorial::FinishRequest& request, Reply<tutorial::FinishResponse> reply) {
  if (m_status == Status::Finishing) return reply.Succeed({});
  m_status = Status::Finishing;
  const Reply<tutorial::FinishResponse> finished(this, [this, reply](const Result<tutorial::FinishResponse>& answer) {
    m_status = Status::None;
    reply.Succeed(answer.Data);
  });
  Get<net::Network>().Call<rpc::GameTutorialService::Finish>(
      request, net::Metadata::RandomlySharded(),
      net::Logged(this, "[TutorialServiceMobile]: error trying to use Finish: ", finished));
}

}  // namespace liveops
