#include "core/configuration/ferronide_core.h"

#include <QtCore/QDebug>

#include "core/configuration/settings.h"
#include "core/storage/player_pref_service.h"
#include "engine/guard.h"
#include "engine/packed.h"

namespace core {

std::string F7NConfigObject::Missing() const {
  const std::pair<bool, const char*> tests[] = {
      {androidAppId == 0, "AndroidAppId"},
      {iosAppId == 0, "IOSAppId"},
      {versionAndroid.empty(), "Android version"},
      {gameId == 0, "GameId"},
      {attributionAndroidKey.empty() || attributionIOSKey.empty(), "AttributionKey"},
      {bundleId.empty(), "BundleId"},
      {packageName.empty(), "PackageName"},
      {partnerAlias.empty(), "PartnerAlias"},
      {androidStoreUrl.empty() || androidStoreUrl == "CHANGE_ME", "Android store url"},
  };
  std::string missing;
  for (const auto& [isMissing, name] : tests)
    if (isMissing) missing.append(name).append(" has not been configured., ");
  return missing;
}

FerronideCore::FerronideCore()
    : m_certificate(engine::Packed::Read("certificate.pem").Data),
      m_pushCertificate(engine::Packed::Read("f7n_cert_pushes.pem").Data) {
  const auto packed = engine::Packed::Read("Configs/F7NConfig.json");
  if (!FromJson(packed.Data, m_config)) engine::ReportFault("FerronideCore", "The packed configuration is unreadable");
  m_config.androidStoreUrl = OwnAddress(m_config.androidStoreUrl);
  if (const auto missing = m_config.Missing(); !missing.empty()) qWarning("Exception: %s", missing.c_str());
  if (m_pushCertificate.empty()) qWarning("Push Certificate Empty");
}

const F7NEnvironmentObject& FerronideCore::GetEnvironment() const {
  auto environment = F7NEnvironment(Get<PlayerPrefService>().GetInt(PlayerPrefUtils::EnvChangedKey));
  if (environment < F7NEnvironment::Develop || environment > F7NEnvironment::Production)
    environment = m_config.envirnoment;
  if (environment == F7NEnvironment::Develop) return m_config.devEnv;
  return environment == F7NEnvironment::Staging ? m_config.stagingEnv : m_config.prodEnv;
}

}  // namespace core
