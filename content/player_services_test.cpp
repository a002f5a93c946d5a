#include <gmock/gmock.h>

#include "content/language_provider_service.h"
#include "engine/device.h"
#include "localportal/accounts/accounts.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "stage/sign_in.h"

using namespace content;
using namespace stage::literals;
using engine::Status;
using quillongames::api::profile::SetMainLanguageRequest;
using quillongames::api::profile::SetMainLanguageResponse;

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
