#include "profile/profile_utils.h"

#include "net/session_service.h"
#include "profile/profile_service.h"
#include "profile/texts.h"
#include "profile/wallet.h"

namespace profile {

using engine::Nothing;

namespace {

ITexts* Texts() { return engine::App::Current().Find<ITexts>(); }

std::string Text(const std::string& key) {
  const auto* texts = Texts();
  return texts ? texts->Text(key) : std::string();
}

std::string Text(const std::string& key, const std::string& argument) {
  std::string text = Text(key);
  const size_t place = text.find("{0}");
  return place == text.npos ? text : text.replace(place, 3, argument);
}

// Joins what is there.
std::string Joined(const std::vector<std::string>& parts, const char* between) {
  std::string joined;
  for (const auto& part : parts) {
    if (part.empty()) continue;
    if (!joined.empty()) joined += between;
    joined += part;
  }
  return joined;
}

std::string Place(const ProfileModel& model) {
  if (model.City.empty()) return model.Country.empty() ? std::string() : Text("FROM") + model.Country;
  return Text("CITY", model.City) + (model.Country.empty() ? std::string() : " (" + model.Country + ")");
}

}  // namespace

ProfileModel ProfileUtils::GetProfile(const UserProfile& profile, const std::string& userId) {
  const auto* texts = Texts();
  ProfileModel model;
  model.UserId = userId;
  model.Username = profile.Username;
  model.Avatar = profile.Avatar;
  model.Balance = profile.UserWallet ? ChipsIn(*profile.UserWallet) : 0;
  model.Gender = profile.Gender;
  model.Age = profile.Age;
  model.City = profile.City;
  model.Province = profile.Province;
  model.Country = profile.GetLocalizedCountry(texts ? texts->Language() : std::string());
  model.Description = profile.Description;
  model.Reputation = TranslateReputation(profile.UserReputation);
  model.ReputationValue = profile.UserReputationValue;
  model.GameIds = profile.GameIds;
  model.SearchingFor = profile.Searching;
  SetSearchingForAsString(model);
  SetFavouriteGamesAsString(model);
  return model;
}

std::string ProfileUtils::TranslateReputation(api::Reputation reputation) {
  const std::string& name = api::Reputation_Name(reputation);  // REPUTATION_VERY_GOOD
  std::string key = "REPUTATION_";
  for (size_t i = key.size(); i < name.size(); ++i)
    if (name[i] != '_') key += name[i];
  return key;
}

void ProfileUtils::SetSearchingForAsString(ProfileModel& model) {
  std::vector<std::string> reasons;
  for (const auto& key : model.SearchingFor) reasons.push_back(Text(key));
  model.SearchingForAsString = Joined(reasons, ", ");
}

void ProfileUtils::SetFavouriteGamesAsString(ProfileModel& model) {
  std::vector<std::string> games;
  for (const int32_t id : model.GameIds) games.push_back(Text("GAME_" + std::to_string(id)));
  model.FavouriteGamesAsString = Joined(games, ",");
}

std::string ProfileUtils::BuildFullDescription(const ProfileModel& model) {
  const std::string who = Text(model.Gender == UserGender::Male ? "IM_A_BOY" : "IM_A_GIRL") +
                          (model.Age ? Text("AGE", std::to_string(model.Age)) : std::string()) + Place(model) + ".";
  const std::string& reasons = model.SearchingForAsString;
  const std::string& words = model.Description;
  return Joined({who, reasons.empty() ? reasons : Text("IM_HERE_FOR") + reasons + ".",
                 words.empty() ? words : Text("LIKE_TO_SAY") + words},
                " ");
}

void ProfileUtils::VoteReputation(const VoteReputationModel& vote, engine::Reply<Nothing> done) {
  auto& app = engine::App::Current();
  auto& service = app.Get<ProfileService>();
  api::VoteReputationRequest request;
  request.set_user_id(app.Get<net::SessionService>().UserId());
  request.set_target_user_id(vote.UserId);
  request.set_vote(vote.Vote == VoteReputationAction::Like ? api::VOTE_POSITIVE : api::VOTE_NEGATIVE);
  service.VoteReputation(request, {&service, [done](const OnVoteReputationReceived& answer) {
                                     if (!answer) return done.Fail(answer);
                                     done.Succeed(Nothing());
                                   }});
}

}  // namespace profile
