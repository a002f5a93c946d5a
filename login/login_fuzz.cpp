#include "engine/doors/sign_in.h"
#include "fuzz/reader.h"
#include "login/klavion/klavion_service.h"
#include "login/providers/provider_identity.h"

namespace {

const Reader facebook("facebook", [](const std::string& bytes) {
  Get<engine::PlayFacebook>().GraphAnswer = engine::Result<std::string>::Success(bytes);
  Get<login::ProviderIdentity>().AskFacebookData("name", {});
});

const Reader slotsAccount("slots-account", [](const std::string& bytes) {
  ReadRecord<login::LoginKlavionResponse>(bytes);
  ReadRecord<login::GetLobbyKlavionResponse>(bytes);
  ReadRecord<login::GetBrandUserInfoResponse>(bytes);
});

}  // namespace
