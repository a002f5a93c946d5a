#pragma once
#include "core/log_uploader.h"
#include "engine/routine.h"

namespace diagnostics {

// Sends what a player reports, and the log of the last runs, to the gateway for logs: the setting "log-gateway", or the
// web server in place of it.
class LogUploader : public core::ILogUploader {
 public:
  void SendLog(const std::string& userReport, engine::Reply<engine::Nothing> onComplete) override {
    UploadLog(userReport, std::move(onComplete));
  }

 private:
  engine::Routine UploadLog(std::string userReport, engine::Reply<engine::Nothing> onComplete);

  // The last one, if it is open whether it has arrived: sent again, it is the same.
  struct {
    std::string Words, Stamp;
    double Until = 0;
  } m_inDoubt;
};

}  // namespace diagnostics
