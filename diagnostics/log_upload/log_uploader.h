#pragma once
#include "core/log_uploader.h"

namespace diagnostics {

// Sends what a player reports to the gateway for logs: the setting "log-gateway", or the web server in place of it.
class LogUploader : public core::ILogUploader {
 public:
  void SendLog(const std::string& userReport, engine::Reply<engine::Nothing> onComplete) override;
};

}  // namespace diagnostics
