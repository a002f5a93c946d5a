#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/leaderboard/leaderboard.pb.h"

namespace social {

namespace leaderboard = quillongames::api::leaderboard;

using OnGetUserRankingResponse = engine::Result<leaderboard::PlayerScoreResponse>;
using OnGetTopNResponse = engine::Result<leaderboard::TopNResponse>;
using OnListResponse = engine::Result<leaderboard::ListResponse>;

// Who has won most, as the backend counts it.
class LeaderboardService : public engine::Service {
 public:
  void GetUserRanking(const leaderboard::PlayerScoreRequest& request,
                      engine::Reply<leaderboard::PlayerScoreResponse> reply);
  void GetTopN(const leaderboard::TopNRequest& request, engine::Reply<leaderboard::TopNResponse> reply);
  void List(const leaderboard::ListRequest& request, engine::Reply<leaderboard::ListResponse> reply);
};

}  // namespace social
