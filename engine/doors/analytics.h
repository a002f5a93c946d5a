#pragma once
#include <optional>
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"
#include "engine/result.h"

namespace engine {

// The analytics company that learns what players do in the app.
class AppAnalytics : public Service {
 public:
  // Checks what it needs; fails with the name of what is missing.
  virtual void Start(Reply<Nothing> reply) = 0;
  virtual void SetUser(const std::string& userId) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  virtual void LogEvent(const std::string& name, const TextPairs& parameters) = 0;
  virtual void LogLogin() = 0;  // its own standard event
  virtual void Release() = 0;   // at the app's end
};

// The game engine's own analytics.
class EngineAnalytics : public Service {
 public:
  virtual void SetUser(const std::string& userId) = 0;
  virtual void CustomEvent(const std::string& name, const TextPairs& parameters) = 0;
};

// The device's identifier for advertisers.
class AdvertisingId : public Service {
 public:
  struct Answer {
    std::string Id;
    bool IsTrackingAllowed = false;
  };
  virtual void Get(Reply<Answer> reply) = 0;  // answers at once
};

class PlayAppAnalytics : public AppAnalytics, public Recorder {
 public:
  void Start(Reply<Nothing> reply) override;
  void SetUser(const std::string& userId) override;
  void SetUserProperty(const std::string& name, const std::string& value) override;
  void LogEvent(const std::string& name, const TextPairs& parameters) override;
  void LogLogin() override;
  void Release() override;

  // The start waits for Answer instead of succeeding at once.
  void HoldStart() { m_isHolding = true; }
  void Answer(const Result<Nothing>& result);

 private:
  Reply<Nothing> m_waiting;
  bool m_isHolding = false;
};

class PlayEngineAnalytics : public EngineAnalytics, public Recorder {
 public:
  void SetUser(const std::string& userId) override;
  void CustomEvent(const std::string& name, const TextPairs& parameters) override;
};

// A desktop has none.
class PlayAdvertisingId : public AdvertisingId, public Recorder {
 public:
  void Get(Reply<Answer> reply) override;
  Result<Answer> Given = Result<Answer>::Failure(Status::Unimplemented, "this device has no advertising id");
};

}  // namespace engine
