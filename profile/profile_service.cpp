#include "profile/profile_service.h"

#include "core/event_bus.h"
#include "engine/device.h"
#include "net/network.h"
#include "profile/on_profile_updated.h"
#include "profile/user_session_data.h"
#include "quillongames/api/profile/profile.rpc.h"

namespace profile {

using engine::Reply;
using engine::Result;
using engine::Status;
using net::Metadata;
using net::Network;

std::string ProfileService::DeviceUniqueIdentifier() const { return Get<engine::Device>().Id(); }

void ProfileService::GetProfile(const api::GetProfileRequest& request, Reply<UserProfile> reply) {
  if (request.user_id().empty()) {
    qWarning("[ProfileService] GetProfile: you are trying to get a profile with NO UserId");
    return reply.Fail(Status::InvalidArgument, "no user id");
  }
  m_lastRead = engine::Loop::Current().RealTime();
  Get<Network>().Call<rpc::Profile::Get>(request, Metadata::Session(),
                                         {this, [reply](const Result<api::GetProfileResponse>& answer) {
                                            if (!answer) return reply.Fail(answer.Code, answer.Error);
                                            reply.Succeed(UserProfile(answer.Data));
                                          }});
}

bool ProfileService::CanGetProfile() const { return engine::Loop::Current().RealTime() - m_lastRead > REQUEST_DELAY; }

void ProfileService::UpdateProfile(const api::UpdateProfileRequest& request, Reply<api::UpdateProfileResponse> reply) {
  Get<Network>().Call<rpc::Profile::Update>(request, Metadata::Session(),
                                            {this, [this, request, reply](const OnProfile& answer) {
                                               if (answer) {
                                                 Get<UserSessionData>().FillWithProfileData(request);
                                                 Get<core::UiBus>().Send(OnProfileUpdated());
                                               }
                                               reply(answer);
                                             }});
}

void ProfileService::SaveProfile(const api::SaveProfileRequest& request, Reply<google::protobuf::Empty> reply) {
  Get<Network>().Call<rpc::Profile::SaveProfile>(request, Metadata::Session(), std::move(reply));
}

void ProfileService::GetProvinces(const api::GetProvincesRequest& request, Reply<api::GetProvincesResponse> reply) {
  Get<Network>().Call<rpc::Profile::GetProvinces>(request, Metadata::Session(), std::move(reply));
}

void ProfileService::GetCities(const api::GetCitiesRequest& request, Reply<api::GetCitiesResponse> reply) {
  Get<Network>().Call<rpc::Profile::GetCities>(request, Metadata::Session(), std::move(reply));
}

void ProfileService::CheckVote(const api::CheckVoteRequest& request, Reply<api::CheckVoteResponse> reply) {
  Get<Network>().Call<rpc::Profile::CheckVote>(request, Metadata::Session(), std::move(reply));
}

void ProfileService::VoteReputation(const api::VoteReputationRequest& request,
                                    Reply<api::VoteReputationResponse> reply) {
  Get<Network>().Call<rpc::Profile::VoteReputation>(request, Metadata::Session(), std::move(reply));
}

}  // namespace profile
