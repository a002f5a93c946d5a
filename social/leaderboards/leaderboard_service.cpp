#include "social/leaderboards/leaderboard_service.h"

#include "net/send.h"
#include "quillongames/api/leaderboard/leaderboard.rpc.h"

namespace social {

using net::Metadata, net::Send;

void LeaderboardService::GetUserRanking(const leaderboard::PlayerScoreRequest& request,
                                        engine::Reply<leaderboard::PlayerScoreResponse> reply) {
  Send<rpc::LeaderboardService::PlayerScore>(this, "[LeaderboardServiceMobile] Error Getting User Ranking:", request,
                                             Metadata::None(), std::move(reply));
}
void LeaderboardService::GetTopN(const leaderboard::TopNRequest& request,
                                 engine::Reply<leaderboard::TopNResponse> reply) {
  Send<rpc::LeaderboardService::TopN>(this, "[LeaderboardServiceMobile] Error Getting Top N: ", request,
                                      Metadata::None(), std::move(reply));
}
void LeaderboardService::List(const leaderboard::ListRequest& request, engine::Reply<leaderboard::ListResponse> reply) {
  Send<rpc::LeaderboardService::List>(this, "[LeaderboardServiceMobile] Error Listing Leaderboard: ", request,
                                      Metadata::None(), std::move(reply));
}

}  // namespace social
