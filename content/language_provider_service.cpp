#include "content/language_provider_service.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "engine/device.h"
#include "net/network.h"
#include "quillongames/api/profile/profile.rpc.h"

namespace content {

using quillongames::api::profile::SetMainLanguageRequest;
using quillongames::api::profile::SetMainLanguageResponse;

namespace {

const engine::Provides<core::ILanguageProviderService, LanguageProviderService> provides;

// Devices say which Chinese they speak, and the backend knows neither.
constexpr std::string_view Known[] = {"af", "ar", "eu", "be", "bg", "ca", "cs", "da", "nl", "en", "et", "fo", "fi",
                                      "fr", "de", "el", "he", "hu", "is", "id", "it", "ja", "ko", "lv", "lt", "no",
                                      "pl", "pt", "ro", "ru", "sr", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi"};

}  // namespace

std::string LanguageProviderService::GetISOFromDevice() const {
  std::string language = Get<engine::Device>().Facts().Language;
  if (language == "nb" || language == "nn") language = "no";
  return std::count(std::begin(Known), std::end(Known), language) ? language : "en";
}

void LanguageProviderService::ChangeLanguage(const SetMainLanguageRequest& request,
                                             engine::Reply<SetMainLanguageResponse> reply) {
  SetLanguage(request.lang_id());
  Get<net::Network>().Call<rpc::Profile::SetMainLanguage>(
      request, net::Metadata::None(), {this, [reply](const engine::Result<SetMainLanguageResponse>& answer) {
                                         if (!answer)
                                           qWarning("LanguageProviderService: error in ChangeLanguage request: %s",
                                                    answer.Error.c_str());
                                         reply(answer);
                                       }});
}

}  // namespace content
