// Accounts of other companies, played by stand-ins.
#include <gmock/gmock.h>

#include "engine/preferences.h"
#include "login/providers/provider_login.h"
#include "login/remembered_account.h"
#include "net/link_accounts_service.h"
#include "net/session_service.h"
#include "stage/sign_in.h"

using engine::Identity;

namespace {

struct ProvidersTest : stage::Story, engine::Owner {
  template <class T>
  engine::Result<T> Outcome(const std::function<void(engine::Reply<T>)>& ask) {
    std::optional<engine::Result<T>> outcome;
    ask({this, [&](const engine::Result<T>& answer) { outcome = answer; }});
    stage.RunUntil([&] { return outcome.has_value(); });
    return outcome.value_or(engine::Result<T>());
  }
  std::string SignInWith(const char* company) {
    const auto ended =
        Outcome<engine::Nothing>([&](const auto& reply) { login::ProviderLoginOf(company)->Login(false, reply); });
    return ended ? stage.Get<net::SessionService>().UserId() : ended.Error;
  }
};

}  // namespace

TEST_F(ProvidersTest, ALinkedAccountOpensTheSamePlayerOnAnotherDevice) {
  const std::string player = stage::SignIn(stage).UserId;
  auto& companies = stage.Get<login::ProviderIdentity>();
  auto& links = stage.Get<net::LinkAccountsService>();
  const auto facebook = Outcome<Identity>([&](const auto& reply) { companies.AskFacebook({"email"}, reply); });
  const auto google = Outcome<Identity>([&](const auto& reply) { companies.AskGoogle(reply); });
  EXPECT_TRUE(Outcome<quillongames::api::login::LinkToThirdPartyResponse>(
      [&](const auto& reply) { links.LinkToFacebook(facebook.Data.Token, reply); }));
  EXPECT_TRUE(Outcome<quillongames::api::login::LinkToThirdPartyResponse>(
      [&](const auto& reply) { links.LinkToGoogle(google.Data.Token, reply); }));

  for (const char* company : {"Facebook", "Google"}) {
    stage.ChangeDevice();
    EXPECT_EQ(SignInWith(company), player);
    EXPECT_EQ(stage.Get<login::RememberedAccount>().Read().Type, company);
  }
}

TEST_F(ProvidersTest, FacebookTellsOfThePlayerAndTheirFriends) {
  stage.Get<engine::PlayFacebook>().GraphAnswer = engine::Result<std::string>::Success(R"({
      "name": "Ana", "email": "ana\u0040example.com", "friends": {"data": [
        {"id": "7", "name": "Leo", "picture": {"data": {"is_silhouette": false, "url": "https://pictures.example/7"}}},
        {"id": "8", "name": "Eva", "picture": {"data": {"is_silhouette": true, "url": "https://pictures.example/8"}}}]}})");
  SignInWith("Facebook");
  const auto account = stage.Get<login::RememberedAccount>().Read();
  EXPECT_EQ(account.Username + " " + account.Email, "Ana ana@example.com");
  EXPECT_EQ(
      stage.Get<engine::Preferences>().GetString(friends::FacebookFriends::Key),
      R"({"name":"Leo","id":"7","pictureUrl":"https://pictures.example/7"};{"name":"Eva","id":"8","pictureUrl":""})");

  stage.Get<login::ProviderIdentity>().SignOut();
  EXPECT_FALSE(stage.Get<engine::Preferences>().Has(friends::FacebookFriends::Key));
  EXPECT_FALSE(stage.Get<engine::PlayFacebook>().Current());
}
