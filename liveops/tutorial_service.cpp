/*
 * Sends the start and the end of a tutorial to the backend and notes, for each player and game,
 * the call last sent until an answer comes. A start needs a free entry, while a finish may also
 * take over the entry of a start. An answer, good or bad, frees the entry before the caller's
 * reply runs, so that the reply can make the next call itself.
 */
#include "liveops/tutorial_service.h"

#include "net/logged.h"
#include "net/network.h"
#include "quillongames/api/game/tutorial/tutorial.rpc.h"

namespace liveops {

using engine::Reply;
using engine::Result;

void TutorialService::Start(const tutorial::StartRequest& request, Reply<tutorial::StartResponse> reply) {
  // A new pair begins as None, the enum's zero. The replies may hold on to this reference, since a
  // map does not move its entries and none is erased here.
  Status& status = m_status[{request.player_id(), request.game_id()}];
  if (status != Status::None)
    return reply.Fail(engine::Status::FailedPrecondition, "another tutorial call is on its way");
  status = Status::Starting;
  const Reply<tutorial::StartResponse> started(this, [&status, reply](const Result<tutorial::StartResponse>& answer) {
    status = Status::None;
    reply(answer);
  });
  Get<net::Network>().Call<rpc::GameTutorialService::Start>(
      request, net::Metadata::RandomlySharded(),
      net::Logged(this, "[TutorialServiceMobile]: error trying to use Start: ", started));
}

void TutorialService::Finish(const tutorial::FinishRequest& request, Reply<tutorial::FinishResponse> reply,
                             const net::Retry& tries) {
  Status& status = m_status[{request.player_id(), request.game_id()}];
  // The second caller hears of success at once, with an empty response, and does not learn how the
  // first finish ends.
  if (status == Status::Finishing) return reply.Succeed({});
  status = Status::Finishing;
  const Reply<tutorial::FinishResponse> finished(this,
                                                 [&status, reply](const Result<tutorial::FinishResponse>& answer) {
                                                   status = Status::None;
                                                   reply(answer);
                                                 });
  Get<net::Network>().Call<rpc::GameTutorialService::Finish>(
      request, net::Metadata::RandomlySharded(),
      net::Logged(this, "[TutorialServiceMobile]: error trying to use Finish: ", finished), {.Tries = tries});
}

}  // namespace liveops
