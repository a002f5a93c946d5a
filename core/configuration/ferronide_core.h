#pragma once
#include <string>

#include "core/configuration/f7n_config_object.h"
#include "engine/app.h"

namespace core {

// The app's packed configuration, and which of its backends the app plays on.
class FerronideCore : public engine::Service {
 public:
  // Settings that are missing are logged; the app starts all the same.
  FerronideCore();

  const F7NConfigObject& GetConfiguration() const { return m_config; }
  // The configuration's own, unless the debug tools have chosen another: that holds from the next start on.
  const F7NEnvironmentObject& GetEnvironment() const;

  // PEM; empty trusts the authorities that the system does.
  const std::string& Certificate() const { return m_certificate; }
  const std::string& PushCertificate() const { return m_pushCertificate; }

 private:
  F7NConfigObject m_config;
  std::string m_certificate, m_pushCertificate;
};

}  // namespace core
