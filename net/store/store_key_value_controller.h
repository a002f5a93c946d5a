#pragma once
#include <functional>
#include <queue>

#include "core/storage/store_key_value_controller.h"
#include "net/network.h"

namespace net {

// The accounts' preferences on the chat platform, each a single text there. One call at a time, so that they arrive
// in the order in which they were asked for.
class StoreKeyValueController : public core::IStoreKeyValueController {
 public:
  void Read(const std::string& playerPrefsId, engine::Reply<Values> reply) override;
  void Save(const std::string& playerPrefsId, const Values& values, engine::Reply<engine::Nothing> reply) override;
  void Delete(const std::string& playerPrefsId, const std::vector<std::string>& keys,
              engine::Reply<engine::Nothing> reply) override;

 private:
  template <class Method>
  using Answered = std::function<void(const engine::Result<typename Method::Response>&)>;
  template <class Method>
  void Queue(const std::string& playerPrefsId, typename Method::Request request, Answered<Method> answered);
  void RunNext();

  std::queue<std::function<void()>> m_actionsQueued;
  bool m_working = false;
};

}  // namespace net
