// Profiles: to read anybody's, to change one's own, and to vote on others.
#include "quillongames/api/profile/profile.rpc.h"

#include "localportal/profile/places.h"
#include "localportal/profile/profiles.h"

namespace localportal {
namespace {

using namespace quillongames::api::profile;
using engine::Status;

// Resolves the target before comparing ids, so an unknown player is NotFound whatever the vote.
Answer<VoteReputationResponse> Vote(Portal& portal, const Account& who, const VoteReputationRequest& request) {
  const auto target = portal.Get<Accounts>().WithId(request.target_user_id());
  if (!target) return Refusal{Status::NotFound, "no such player"};
  if (target->Id == who.Id) return Refusal{Status::InvalidArgument, "nobody votes on oneself"};
  // VOTE_DENIED goes through: it takes a vote back. VOTE_INVALID must stop here, because
  // Profiles::Vote would count it as a dislike.
  if (request.vote() == VOTE_INVALID) return Refusal{Status::InvalidArgument, "no vote"};
  auto& profiles = portal.Get<Profiles>();
  profiles.Vote(who.Id, target->Id, request.vote());
  VoteReputationResponse response;
  // Read after the vote is stored, so that the voter sees the new standing.
  response.set_reputation(profiles.ReputationOf(target->Id));
  response.set_reputation_value(profiles.ReputationValue(target->Id));
  return response;
}

const Serves profile([](Portal& portal) {
  // The return type is spelled out because the lambda returns a Refusal in one place and a
  // response in another.
  OnSignedIn<rpc::Profile::Get>(
      portal, [&portal](const Account&, const GetProfileRequest& request) -> Answer<GetProfileResponse> {
        const auto player = portal.Get<Accounts>().WithId(request.user_id());
        if (!player) return Refusal{Status::NotFound, "no such player"};
        return portal.Get<Profiles>().Read(*player);
      });
  OnOwn<rpc::Profile::Update>(portal, [&portal](const Account& who, const UpdateProfileRequest& request) {
    // A request with another item, or none, changes nothing and gets the same answer.
    if (request.item_case() == UpdateProfileRequest::kGender)
      portal.Get<Accounts>().SetGender(who.Id, request.gender());
    return UpdateProfileResponse();
  });
  OnOwn<rpc::Profile::SaveProfile>(portal, [&portal](const Account& who, const SaveProfileRequest& request) {
    // What is sent replaces everything saved before, so the client has to send the whole profile.
    portal.Get<Profiles>().Save(who, request);
    return google::protobuf::Empty();
  });
  OnOwn<rpc::Profile::VoteReputation>(portal, [&portal](const Account& who, const VoteReputationRequest& request) {
    return Vote(portal, who, request);
  });
  OnOwn<rpc::Profile::CheckVote>(portal, [&portal](const Account& who, const CheckVoteRequest& request) {
    CheckVoteResponse response;
    // True for a like and a dislike alike. Text that is no number becomes 0.
    response.set_user_voted(portal.Get<Profiles>().HasVoted(who.Id, std::atoll(request.target_user_id().c_str())));
    return response;
  });
  OnSignedIn<rpc::Profile::GetProvinces>(portal, [&portal](const Account&, const GetProvincesRequest& request) {
    GetProvincesResponse response;
    // A country that Places doesn't know gives an empty map, not a refusal.
    for (const auto& [id, name] : portal.Get<Places>().Provinces(request.country_id()))
      (*response.mutable_provinces())[id] = name;
    return response;
  });
  OnSignedIn<rpc::Profile::GetCities>(portal, [&portal](const Account&, const GetCitiesRequest& request) {
    GetCitiesResponse response;
    // Country and province belong together: the number of a province in another country gives an
    // empty map.
    for (const auto& [id, name] : portal.Get<Places>().Cities(request.country_id(), request.province_id()))
      (*response.mutable_cities())[id] = name;
    return response;
  });
  // Comes without credentials, also before anybody has signed in.
  portal.On<rpc::Profile::SetMainLanguage>([&portal](const Caller&, const SetMainLanguageRequest& request) {
    // An unknown id changes nothing, and the caller isn't told.
    if (const auto player = portal.Get<Accounts>().WithId(request.user_id()))
      portal.Get<Accounts>().SetLanguage(player->Id, request.lang_id());
    return SetMainLanguageResponse();
  });
});

}  // namespace
}  // namespace localportal
