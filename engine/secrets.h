#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/app.h"
#include "engine/routine.h"

namespace engine {

// Credentials, in the system's keyring. Read once at the start, so wait for Ready before the first look:
// `co_await secrets.Ready();`. After that all is at hand at once, and changes reach the keyring by themselves.
// Where the machine has none they are kept until the process ends. Values never reach the log.
class Secrets : public Service {
 public:
  Secrets();
  ~Secrets() override;

  bool IsReady() const;
  // The system may ask the player for the keyring's password first. To go on without it would be to forget the account.
  When Ready() const;

  bool Has(const std::string& name) const;
  // Empty if there is none.
  std::string Get(const std::string& name) const;
  void Set(const std::string& name, std::string value);
  void Delete(const std::string& name);
  void DeleteAll();

  // Whether they outlive the process.
  bool AreKept() const;
  // Whether they don't since the keyring has stayed closed, and not for want of one.
  bool IsKeyringClosed() const;

 private:
  class Ring;
  std::shared_ptr<Ring> m_ring;  // the keyring may answer when this is gone
};

}  // namespace engine
