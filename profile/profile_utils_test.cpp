#include "profile/profile_utils.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/packed.h"
#include "localportal/accounts/accounts.h"
#include "localportal/profile/profiles.h"
#include "profile/texts.h"
#include "stage/sign_in.h"

using namespace profile;
using engine::Nothing;
using engine::Result;

namespace {

// The texts that are packed with this room.
struct PackedTexts : ITexts {
  std::string Text(const std::string& key) const override {
    const auto found = m_texts.find(key);
    return found == m_texts.end() ? key == "LIKES_CARDS" ? "cards" : "" : found->at(Tongue).get<std::string>();
  }
  std::string Language() const override { return Tongue; }
  std::string Tongue = "en";
  const nlohmann::ordered_json m_texts = engine::Packed::ReadJson("texts/profile.json").Data;
};

struct ProfileUtilsTest : stage::Story, engine::Owner {
  ProfileUtilsTest() : Texts(stage.App().Put<ITexts>(std::make_unique<PackedTexts>())) {}
  ITexts& Texts;
};

int AgeOfDays(int64_t days) {
  api::GetProfileResponse response;
  const auto now = std::chrono::floor<std::chrono::seconds>(engine::Loop::Current().Utc()).time_since_epoch();
  response.mutable_birth_date()->set_seconds(now.count() - days * 86'400);
  return UserProfile(response).Age;
}

}  // namespace

TEST_F(ProfileUtilsTest, AgesAreCountedInDays) {
  EXPECT_EQ(AgeOfDays(20 * 365 + 6), 20);
  EXPECT_EQ(AgeOfDays(40 * 365 + 5), 40);
  EXPECT_EQ(AgeOfDays(364), 0);
  EXPECT_EQ(AgeOfDays(-800), 0);
  EXPECT_EQ(AgeOfDays(738'000), 0) << "nobody is born in the year 1";
}

TEST_F(ProfileUtilsTest, APlayerIntroducesThemselves) {
  api::GetProfileResponse response;
  response.set_gender("h");
  response.set_city("Valencia");
  (*response.mutable_country())["en"] = "Spain";
  response.add_searching("LIKES_CARDS");
  response.add_searching("NO_SUCH_KEY");
  response.set_description("Hi!");
  response.add_games_id(45);
  response.add_games_id(7);
  response.set_reputation(api::REPUTATION_VERY_GOOD);
  auto model = ProfileUtils::GetProfile(UserProfile(response), "7");
  model.Age = 31;
  EXPECT_EQ(ProfileUtils::BuildFullDescription(model),
            "I'm a girl, 31 years old, from Valencia (Spain). I'm here for: cards. And I'd like to say: Hi!");
  EXPECT_EQ(model.FavouriteGamesAsString, "Rummy,Parcheesi");
  EXPECT_EQ(Texts.Text(model.Reputation), "Very good");
  EXPECT_EQ(model.Balance, 0);

  model = {.Gender = UserGender::Male, .Country = "Spain"};
  EXPECT_EQ(ProfileUtils::BuildFullDescription(model), "I'm a boy, from Spain.");
  model.Country.clear();
  EXPECT_EQ(ProfileUtils::BuildFullDescription(model), "I'm a boy.");
}

TEST_F(ProfileUtilsTest, AVoteFromTheBingoChatReallyArrives) {
  stage::SignIn(stage);
  const auto lucia = stage.Portal().Get<localportal::Accounts>().Create("lucia", false);
  std::vector<bool> done;
  const engine::Reply<Nothing> reply(this, [&](const Result<Nothing>& answer) { done.push_back(answer.Ok); });
  ProfileUtils::VoteReputation({.UserId = lucia.IdText()}, reply);
  stage.RunUntil([&] { return !done.empty(); });
  EXPECT_EQ(stage.Portal().Get<localportal::Profiles>().ReputationValue(lucia.Id), 1);
}
