#pragma once
#include <limits>
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "profile/user_profile.h"
#include "quillongames/api/profile/profile.pb.h"

namespace profile {

using OnProfile = engine::Result<api::UpdateProfileResponse>;
using OnProfileSaved = engine::Result<google::protobuf::Empty>;
using OnProvincesReceived = engine::Result<api::GetProvincesResponse>;
using OnCitiesReceived = engine::Result<api::GetCitiesResponse>;
using OnCheckVoteReceived = engine::Result<api::CheckVoteResponse>;
using OnVoteReputationReceived = engine::Result<api::VoteReputationResponse>;

// Reads any user's profile and changes the signed-in user's. Keeps nothing: each read asks the backend.
class ProfileService : public engine::Service {
 public:
  static constexpr double REQUEST_DELAY = 0.25;

  // The device's identifier. It signs a guest in, so it goes into no log.
  std::string DeviceUniqueIdentifier() const;

  // A failure brings an empty profile along. One's own also brings the picture that was chosen last, anywhere.
  void GetProfile(const api::GetProfileRequest& request, engine::Reply<UserProfile> reply);
  // For those who read one profile after another: whether the last read began long enough ago.
  bool CanGetProfile() const;

  // Changes the session's data, then tells the UI bus, then answers; after a failure it only answers.
  void UpdateProfile(const api::UpdateProfileRequest& request, engine::Reply<api::UpdateProfileResponse> reply = {});
  void SaveProfile(const api::SaveProfileRequest& request, engine::Reply<google::protobuf::Empty> reply = {});

  void GetProvinces(const api::GetProvincesRequest& request, engine::Reply<api::GetProvincesResponse> reply);
  void GetCities(const api::GetCitiesRequest& request, engine::Reply<api::GetCitiesResponse> reply);

  // Whether the one has voted on the other already.
  void CheckVote(const api::CheckVoteRequest& request, engine::Reply<api::CheckVoteResponse> reply);
  void VoteReputation(const api::VoteReputationRequest& request, engine::Reply<api::VoteReputationResponse> reply = {});

 private:
  void TakeOwnPicture(const std::string& url);

  double m_lastRead = -std::numeric_limits<double>::infinity();
};

}  // namespace profile
