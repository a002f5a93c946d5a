#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"

namespace core {

// The portal's store of texts, where an account's preferences lie for all its devices. The network provides it.
class IStoreKeyValueController : public engine::Service {
 public:
  using Values = std::map<std::string, std::string>;

  // What lies under the identifier; nothing if nobody has saved yet.
  virtual void Read(const std::string& playerPrefsId, engine::Reply<Values> reply) = 0;
  // In place of all that lay there.
  virtual void Save(const std::string& playerPrefsId, const Values& values, engine::Reply<engine::Nothing> reply) = 0;
  virtual void Delete(const std::string& playerPrefsId, const std::vector<std::string>& keys,
                      engine::Reply<engine::Nothing> reply) = 0;
};

}  // namespace core
