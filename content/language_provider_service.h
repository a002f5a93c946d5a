#pragma once
#include <string>

#include "core/language_provider.h"
#include "engine/reply.h"
#include "quillongames/api/profile/profile.pb.h"

namespace content {

// The portal's languages, and the player's choice among them.
class LanguageProviderService : public core::ILanguageProviderService {
 public:
  void SetLanguage(const std::string& languageISOCode) { m_languageISOCode = languageISOCode; }
  std::string GetLanguage() const override {
    return m_languageISOCode.empty() ? GetISOFromDevice() : m_languageISOCode;
  }
  // "en" if the device speaks one that the backend doesn't know.
  std::string GetISOFromDevice() const;

  // Chooses it, also if the backend then fails to take note.
  void ChangeLanguage(const quillongames::api::profile::SetMainLanguageRequest& request,
                      engine::Reply<quillongames::api::profile::SetMainLanguageResponse> reply = {});

 private:
  std::string m_languageISOCode;
};

}  // namespace content
