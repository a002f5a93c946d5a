#include "net/store/store_key_value_controller.h"

#include <QtCore/QDebug>

#include "core/described.h"
#include "net/introduction.h"
#include "net/session_service.h"
#include "storage/api/kvstore/v1/kvstore.rpc.h"

namespace net {

using engine::Nothing;
using engine::Result;
using namespace storage::api::kvstore::v1;

namespace {

const engine::Provides<core::IStoreKeyValueController, StoreKeyValueController> provides;

template <class Response>
std::function<void(const Result<Response>&)> Told(const char* what, engine::Reply<Nothing> reply) {
  return [what, reply = std::move(reply)](const Result<Response>& answer) {
    if (answer) {
      qInfo("[StoreKeyValueController] On%sSuccess!", what);
      return reply.Succeed({});
    }
    qWarning("[StoreKeyValueController] On%sFailed! Exception: %s", what, answer.Error.c_str());
    reply.Fail(answer.Code, answer.Error);
  };
}

}  // namespace

template <class Method>
void StoreKeyValueController::Queue(const std::string& playerPrefsId, typename Method::Request request,
                                    Answered<Method> answered) {
  using Answer = Result<typename Method::Response>;
  m_actionsQueued.push([this, playerPrefsId, request = std::move(request), answered = std::move(answered)] {
    const engine::Reply<typename Method::Response> reply = {this, [this, answered](const Answer& answer) {
                                                              answered(answer);
                                                              m_working = false;
                                                              RunNext();
                                                            }};
    if (IsBrowser()) return reply.Succeed({});  // pages don't reach the store: there they stay in the browser
    // The call would go out in the name of whoever has signed in meanwhile.
    if (playerPrefsId != "PlayerPrefs_" + Get<SessionService>().UserId())
      return reply.Fail(engine::Status::Cancelled, "Cancelled: somebody else has signed in");
    Get<Network>().Call<Method>(request, Metadata::Session(), reply, {.To = Backend::Chat});
  });
  if (!m_working) RunNext();
}

void StoreKeyValueController::RunNext() {
  if (m_actionsQueued.empty()) return;
  m_working = true;
  const auto action = std::move(m_actionsQueued.front());
  m_actionsQueued.pop();
  action();
}

void StoreKeyValueController::Read(const std::string& playerPrefsId, engine::Reply<Values> reply) {
  qInfo("[StoreKeyValueController] Reading ...{keyID: %s}", playerPrefsId.c_str());
  BatchGetPublicPairsRequest request;
  request.set_store_id(playerPrefsId);
  request.add_keys(playerPrefsId);
  Queue<rpc::KVStore::BatchGetPublicPairs>(
      playerPrefsId, std::move(request), [reply](const Result<BatchGetPublicPairsResponse>& answer) {
        if (!answer) {
          qWarning("[StoreKeyValueController] OnReadFailed! Exception: %s", answer.Error.c_str());
          return reply.Fail(answer.Code, answer.Error);
        }
        Values values;
        for (const auto& [_, pair] : answer.Data.pairs())
          if (!core::FromJson(pair.value(), values))
            qWarning("[StoreKeyValueController] The stored preferences are unreadable; they start anew");
        reply.Succeed(std::move(values));
      });
}

void StoreKeyValueController::Save(const std::string& playerPrefsId, const Values& values,
                                   engine::Reply<Nothing> reply) {
  BatchCreateOrUpdatePublicPairsRequest request;
  request.set_store_id(playerPrefsId);
  auto& pair = *request.add_pairs();
  pair.set_store_id(playerPrefsId);
  pair.set_key(playerPrefsId);
  pair.set_value(core::ToJson(values));
  pair.set_visibility(VISIBILITY_PUBLIC);
  qInfo("[StoreKeyValueController] Saving ... {keyID: %s, Json: %s}", playerPrefsId.c_str(), pair.value().c_str());
  Queue<rpc::KVStore::BatchCreateOrUpdatePublicPairs>(playerPrefsId, std::move(request),
                                                      Told<google::protobuf::Empty>("Save", std::move(reply)));
}

void StoreKeyValueController::Delete(const std::string& playerPrefsId, const std::vector<std::string>& keys,
                                     engine::Reply<Nothing> reply) {
  BatchDeletePublicPairsRequest request;
  request.set_store_id(playerPrefsId);
  request.mutable_keys()->Assign(keys.begin(), keys.end());
  qInfo("[StoreKeyValueController] Deleting ... %s", playerPrefsId.c_str());
  Queue<rpc::KVStore::BatchDeletePublicPairs>(playerPrefsId, std::move(request),
                                              Told<google::protobuf::Empty>("Delete", std::move(reply)));
}

}  // namespace net
