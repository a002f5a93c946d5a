#include "profile/profile_service.h"

#include "core/event_bus.h"
#include "engine/device.h"
#include "net/logged.h"
#include "net/network.h"
#include "net/session_service.h"
#include "profile/on_profile_updated.h"
#include "profile/user_session_data.h"
#include "quillongames/api/profile/profile.rpc.h"

namespace profile {

using engine::Reply;
using engine::Result;
using engine::Status;
using net::Logged;
using net::Metadata;
using net::Network;

std::string ProfileService::DeviceUniqueIdentifier() const { return Get<engine::Device>().Id(); }

void ProfileService::GetProfile(const api::GetProfileRequest& request, Reply<UserProfile> reply) {
  if (request.user_id().empty()) {
    qWarning("[ProfileServiceMobile] GetProfile Watch out! You are trying to get a profile with NO UserId");
    return reply.Fail(Status::InvalidArgument, "no user id");
  }
  m_lastRead = engine::Loop::Current().RealTime();
  const Reply<api::GetProfileResponse> read(this,
                                            [this, reply, request](const Result<api::GetProfileResponse>& answer) {
                                              if (!answer) return reply.Fail(answer.Code, answer.Error);
                                              if (request.user_id() == Get<net::SessionService>().UserId())
                                                TakeOwnPicture(answer.Data.avatar_url());
                                              reply.Succeed(UserProfile(answer.Data));
                                            });
  Get<Network>().Call<rpc::Profile::Get>(request, Metadata::Session(), Logged(this, "Error GetProfile : ", read));
}

void ProfileService::TakeOwnPicture(const std::string& url) {
  auto& known = Get<UserSessionData>().UserAvatar;
  if (url.empty() || std::exchange(known, url) == url) return;
  Get<core::UiBus>().Send(OnProfileUpdated());
}

bool ProfileService::CanGetProfile() const { return engine::Loop::Current().RealTime() - m_lastRead > REQUEST_DELAY; }

void ProfileService::UpdateProfile(const api::UpdateProfileRequest& request, Reply<api::UpdateProfileResponse> reply) {
  const Reply<api::UpdateProfileResponse> updated(this, [this, request, reply](const OnProfile& answer) {
    if (answer) {
      Get<UserSessionData>().FillWithProfileData(request);
      Get<core::UiBus>().Send(OnProfileUpdated());
    }
    reply(answer);
  });
  Get<Network>().Call<rpc::Profile::Update>(request, Metadata::Session(),
                                            Logged(this, "Error ProfileService : ", updated),
                                            net::ByHand("profile " + std::to_string(request.item_case())));
}

void ProfileService::SaveProfile(const api::SaveProfileRequest& request, Reply<google::protobuf::Empty> reply) {
  Get<Network>().Call<rpc::Profile::SaveProfile>(
      request, Metadata::Session(), Logged(this, "[ProfileServiceMobile] Error SaveProfile : ", std::move(reply)),
      net::ByHand("profile"));
}

void ProfileService::GetProvinces(const api::GetProvincesRequest& request, Reply<api::GetProvincesResponse> reply) {
  Get<Network>().Call<rpc::Profile::GetProvinces>(
      request, Metadata::Session(), Logged(this, "Error OnGetProvincesResponseFailed : ", std::move(reply)));
}

void ProfileService::GetCities(const api::GetCitiesRequest& request, Reply<api::GetCitiesResponse> reply) {
  Get<Network>().Call<rpc::Profile::GetCities>(request, Metadata::Session(),
                                               Logged(this, "Error GetCities : ", std::move(reply)));
}

void ProfileService::CheckVote(const api::CheckVoteRequest& request, Reply<api::CheckVoteResponse> reply) {
  Get<Network>().Call<rpc::Profile::CheckVote>(request, Metadata::Session(),
                                               Logged(this, "Error CheckVote : ", std::move(reply)));
}

void ProfileService::VoteReputation(const api::VoteReputationRequest& request,
                                    Reply<api::VoteReputationResponse> reply) {
  Get<Network>().Call<rpc::Profile::VoteReputation>(request, Metadata::Session(),
                                                    Logged(this, "Error VoteReputation : ", std::move(reply)),
                                                    net::ByHand("vote " + request.target_user_id()));
}

}  // namespace profile
