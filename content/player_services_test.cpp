// The small services around a player: language, transactions that wait.
#include <gmock/gmock.h>

#include "content/cache_metadata_service.h"
#include "content/image_helper.h"
#include "content/language_provider_service.h"
#include "engine/device.h"
#include "engine/preferences.h"
#include "localportal/accounts/accounts.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "stage/sign_in.h"

using namespace content;
using namespace stage::literals;
using engine::Status;
using quillongames::api::profile::SetMainLanguageRequest;
using quillongames::api::profile::SetMainLanguageResponse;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct PlayerServices : stage::Story, engine::Owner {};

}  // namespace

TEST_F(PlayerServices, TheBackendLearnsTheChosenLanguage) {
  auto& language = stage.Get<LanguageProviderService>();
  for (const auto& [device, code] :
       std::map<std::string, std::string>{{"vi", "vi"}, {"zh", "en"}, {"nb", "no"}, {"eo", "en"}, {"es", "es"}}) {
    stage.Get<engine::Device>().Pretend([&](auto& facts) { facts.Language = device; });
    EXPECT_EQ(language.GetLanguage(), code);
  }
  language.SetLanguage("pt");
  SetMainLanguageRequest request;
  request.set_user_id(stage::SignIn(stage).UserId);
  const auto signIn = stage.Portal().ArrivalsOf<rpc::Login::Login>().back();
  EXPECT_EQ(signIn.As<rpc::Login::Login::Request>().device().language(), "pt");
  request.set_lang_id("it");
  std::vector<Status> answers;
  const auto change = [&] {
    language.ChangeLanguage(request, {this, [&](const engine::Result<SetMainLanguageResponse>& answer) {
                                        answers.push_back(answer.Code);
                                      }});
    EXPECT_EQ(language.GetLanguage(), request.lang_id()) << "at once";
    stage.Run(1_s);
  };
  change();
  EXPECT_EQ(stage.Portal().Get<localportal::Accounts>().Find(std::atoll(request.user_id().c_str()))->Language, "it");
  stage.Portal().Switches().Fail(rpc::Profile::SetMainLanguage::Path, Status::Internal);
  request.set_lang_id("pt");
  change();
  EXPECT_THAT(answers, testing::ElementsAre(Status::Ok, Status::Internal));
}

TEST_F(PlayerServices, TransactionsWaitForTheBackendInTheKeyring) {
  stage.Run(0.1_s);
  stage.Get<CacheMetadataService>().Add(CacheServiceType::PaymentAndroid, "t1", "{\"token\": \"s3cret\"}");
  stage.Get<CacheMetadataService>().Add(CacheServiceType::PaymentIOS, "t2", "{}");
  stage.Get<CacheMetadataService>().Add(CacheServiceType::PaymentIOS, "t3", "");
  stage.Restart();
  stage.Run(0.1_s);
  auto& cache = stage.Get<CacheMetadataService>();
  ASSERT_THAT(cache.Get(CacheServiceType::PaymentAndroid), SizeIs(1));
  EXPECT_EQ(cache.Get(CacheServiceType::PaymentAndroid)[0].Content, "{\"token\": \"s3cret\"}");
  EXPECT_THAT(cache.Get(CacheServiceType::PaymentIOS), SizeIs(1));
  cache.Clear(CacheServiceType::PaymentAndroid);
  EXPECT_THAT(cache.Get(CacheServiceType::PaymentAndroid), IsEmpty());
  EXPECT_THAT(cache.Get(CacheServiceType::PaymentIOS), SizeIs(1));
  EXPECT_THAT(stage.Get<engine::Preferences>().Keys(), IsEmpty());
}

TEST_F(PlayerServices, WhoAsksForAMediumPictureGetsTheLargeOne) {
  EXPECT_EQ(ImageHelper::GetImage("x", ImageSize::small), "x/small");
  EXPECT_EQ(ImageHelper::GetImage("x", ImageSize::medium), "x/large");
}
