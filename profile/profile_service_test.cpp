#include "profile/profile_service.h"

#include <gmock/gmock.h>

#include <QtGui/QImage>

#include "core/event_bus.h"
#include "engine/web.h"
#include "localportal/accounts/accounts.h"
#include "profile/on_profile_updated.h"
#include "profile/user_session_data.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace profile;
using engine::Result;
using testing::Contains;
using testing::ElementsAre;

namespace {

struct ProfileServiceTest : stage::Story, engine::Owner {
  ProfileServiceTest() { Me = stage::SignIn(stage).UserId; }
  ProfileService& Profiles() { return stage.Get<ProfileService>(); }

  // The answer to a call that takes a Reply last.
  template <class Answer>
  Result<Answer> Outcome(const std::function<void(engine::Reply<Answer>)>& call) {
    std::optional<Result<Answer>> outcome;
    call({this, [&](const Result<Answer>& answer) { outcome = answer; }});
    stage.RunUntil([&] { return outcome.has_value(); });
    return *outcome;
  }
  UserProfile ProfileOf(const std::string& userId) {
    api::GetProfileRequest request;
    request.set_user_id(userId);
    return Outcome<UserProfile>([&](auto reply) { Profiles().GetProfile(request, reply); }).Data;
  }
  std::string SomebodyElse() { return stage.Portal().Get<localportal::Accounts>().Create("lucia", false).IdText(); }
  std::string Me;
};

}  // namespace

TEST_F(ProfileServiceTest, AnybodysProfileIsRead) {
  const auto lucia = ProfileOf(SomebodyElse());
  EXPECT_EQ(lucia.Username, "lucia");
  ASSERT_TRUE(lucia.UserWallet);
  EXPECT_EQ(lucia.UserWallet->resources(0).amount(), 10'000);
  EXPECT_FALSE(Profiles().CanGetProfile());
  stage.Run(0.3_s);
  EXPECT_TRUE(Profiles().CanGetProfile());
}

TEST_F(ProfileServiceTest, AFailedReadGivesAnEmptyProfileWithoutAWallet) {
  EXPECT_FALSE(ProfileOf("4711").UserWallet);
  EXPECT_FALSE(UserProfile(api::GetProfileResponse()).UserWallet) << "no wallet is not an empty one";
  const size_t before = stage.Portal().Arrivals().size();
  EXPECT_EQ(ProfileOf("").Username, "");
  EXPECT_EQ(stage.Portal().Arrivals().size(), before) << "nobody is asked about nobody";
}

TEST_F(ProfileServiceTest, AGenderChangesTheSessionThenTheBusHearsThenTheCaller) {
  std::vector<std::string> heard;
  auto& session = stage.Get<UserSessionData>();
  stage.Get<core::UiBus>().On<OnProfileUpdated>(this, [&](const auto&) {
    heard.push_back(session.Gender == UserGender::Female ? "bus: changed" : "bus: too early");
  });
  api::UpdateProfileRequest request;
  request.set_user_id(Me);
  request.set_gender("h");
  const auto update = [&] {
    const auto answer =
        Outcome<api::UpdateProfileResponse>([&](auto reply) { Profiles().UpdateProfile(request, reply); });
    heard.push_back(answer ? "caller: done" : "caller: failed");
  };
  stage.Portal().Switches().Fail(rpc::Profile::Update::Path, engine::Status::Internal);
  update();
  EXPECT_EQ(session.Gender, UserGender::Invalid);
  update();
  EXPECT_THAT(heard, ElementsAre("caller: failed", "bus: changed", "caller: done"));

  // An age leaves the gender alone, and without a caller the session still changes.
  request.set_age("31");
  Profiles().UpdateProfile(request);
  stage.Run(0.1_s);
  EXPECT_EQ(session.Gender, UserGender::Female);
  request.set_gender("m");
  Profiles().UpdateProfile(request);
  stage.Run(0.1_s);
  EXPECT_EQ(session.Gender, UserGender::Male);
}

TEST_F(ProfileServiceTest, APlayerWithAGenderHasAFace) {
  const auto width = [&](const std::string& url) {
    const auto answer = Outcome<engine::WebAnswer>([&](auto reply) { stage.Get<engine::Web>().Get(url, reply); });
    return QImage::fromData(QByteArray::fromStdString(answer.Data.Body)).width();
  };
  auto& session = stage.Get<UserSessionData>();
  EXPECT_EQ(width(session.UserAvatar), 8) << "so small a picture stands for none";
  stage.Portal().Get<localportal::Accounts>().SetGender(std::atoll(Me.c_str()), "m");
  stage::SignIn(stage);
  EXPECT_EQ(width(session.UserAvatar), 192);
  EXPECT_EQ(width(session.UserAvatarHD()), 256);

  const std::string face = session.UserAvatar;
  stage.Portal().Get<localportal::Accounts>().SetGender(std::atoll(Me.c_str()), "h");  // on another device
  ProfileOf(Me);
  EXPECT_NE(session.UserAvatar, face);
}

TEST_F(ProfileServiceTest, DetailsAreSavedWithAPlaceFromTheLists) {
  api::GetProvincesRequest country;
  country.set_country_id("ES");
  const auto provinces =
      Outcome<api::GetProvincesResponse>([&](auto reply) { Profiles().GetProvinces(country, reply); }).Data.provinces();
  const auto valencia = std::find_if(provinces.begin(), provinces.end(),
                                     [](const auto& one) { return one.second == "Comunidad Valenciana"; });
  ASSERT_NE(valencia, provinces.end());
  api::GetCitiesRequest province;
  province.set_country_id("ES");
  province.set_province_id(valencia->first);
  const auto cities =
      Outcome<api::GetCitiesResponse>([&](auto reply) { Profiles().GetCities(province, reply); }).Data.cities();
  const auto alicante =
      std::find_if(cities.begin(), cities.end(), [](const auto& one) { return one.second == "Alicante"; });
  ASSERT_NE(alicante, cities.end());

  api::SaveProfileRequest details;
  details.set_user_id(Me);
  details.set_name("Lucía");
  details.set_country_id("ES");
  details.set_province_id(valencia->first);
  details.set_city_id(alicante->first);
  details.set_description("¡Hola!");
  details.add_games_id(45);
  EXPECT_TRUE(Outcome<google::protobuf::Empty>([&](auto reply) { Profiles().SaveProfile(details, reply); }));
  const auto me = ProfileOf(Me);
  EXPECT_EQ(me.Name, "Lucía");
  EXPECT_EQ(me.Description, "¡Hola!");
  EXPECT_EQ(me.City, "Alicante");
  EXPECT_EQ(me.GetLocalizedCountry("DE"), "Spanien");
  EXPECT_THAT(me.GameIds, ElementsAre(45));
}

TEST_F(ProfileServiceTest, AVoteCountsAndIsKnownAgain) {
  api::VoteReputationRequest vote;
  vote.set_user_id(Me);
  vote.set_target_user_id(SomebodyElse());
  vote.set_vote(api::VOTE_POSITIVE);
  api::CheckVoteRequest check;
  check.set_user_id(Me);
  check.set_target_user_id(vote.target_user_id());
  const auto hasVoted = [&] {
    return Outcome<api::CheckVoteResponse>([&](auto reply) { Profiles().CheckVote(check, reply); }).Data.user_voted();
  };
  EXPECT_FALSE(hasVoted());
  const auto after = Outcome<api::VoteReputationResponse>([&](auto reply) { Profiles().VoteReputation(vote, reply); });
  EXPECT_EQ(after.Data.reputation_value(), 1);
  EXPECT_TRUE(hasVoted());
}
