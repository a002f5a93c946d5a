#pragma once
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/signal.h"

namespace engine {

// Tells which advertisement brought the player.
class Attribution : public Service {
 public:
  enum class Moment { ConversionData, ConversionFailed, AppOpen, AppOpenFailed };

  virtual void SetDebug(bool debug) = 0;
  virtual void Start(const std::string& key, const std::string& appId) = 0;
  virtual void SendEvent(const std::string& name, const TextPairs& parameters) = 0;
  virtual std::string InstallId() const = 0;  // known before the start; empty without the company's kit
  virtual void WriteLog(const std::string& tag, const std::string& text) = 0;  // the company's own log

  // Comes at any time after the start, also repeatedly. The text is JSON, or an error.
  void OnNotice(Owner* owner, std::function<void(Moment, const std::string& text)> action) {
    m_onNotice.Add(owner, std::move(action));
  }

 protected:
  Signal<Moment, const std::string&> m_onNotice;
};

class PlayAttribution : public Attribution, public Recorder {
 public:
  void SetDebug(bool debug) override;
  void Start(const std::string& key, const std::string& appId) override;
  void SendEvent(const std::string& name, const TextPairs& parameters) override;
  std::string InstallId() const override { return Install; }
  void WriteLog(const std::string& tag, const std::string& text) override;

  void Tell(Moment what, const std::string& text) { m_onNotice(what, text); }
  std::string Install;
};

}  // namespace engine
