#pragma once
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"

namespace engine {

// Settings that the operators change without a new release, kept by a service of another company.
class RemoteValues : public Service {
 public:
  struct Answer {
    std::string Json;    // an object: name to value
    std::string Origin;  // "Default", "Cached" or "Remote"
  };
  virtual void SelectEnvironment(const std::string& id) = 0;
  virtual void SetUser(const std::string& userId) = 0;
  virtual void Fetch(Reply<Answer> reply) = 0;
};

// Answers with the file at the address of the setting "remote-values". Without one there are no values, unless a test
// gives some.
class PlayRemoteValues : public RemoteValues, public Recorder {
 public:
  void SelectEnvironment(const std::string& id) override;
  void SetUser(const std::string& userId) override;
  void Fetch(Reply<Answer> reply) override;

  Result<Answer> Given = Result<Answer>::Failure(Status::NotFound, "the setting \"remote-values\" is empty");
};

}  // namespace engine
