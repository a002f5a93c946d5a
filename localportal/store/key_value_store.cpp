// The chat platform's store of texts, where the app keeps each player's preferences.
#include "localportal/accounts/accounts.h"
#include "storage/api/kvstore/v1/kvstore.rpc.h"

namespace localportal {
namespace {

using namespace storage::api::kvstore::v1;
using google::protobuf::Empty;

class Pairs {
 public:
  explicit Pairs(Portal& portal) : m_database(portal.Get<Database>()) {
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS pairs (store TEXT, key TEXT, value TEXT, visibility INTEGER, "
        "PRIMARY KEY (store, key))");
  }

  void Put(const std::string& store, const Pair& pair) {
    m_database.Run("INSERT OR REPLACE INTO pairs VALUES (?, ?, ?, ?)",
                   {store, pair.key(), pair.value(), int64_t(pair.visibility())});
  }

  std::optional<Pair> Find(const std::string& store, const std::string& key) {
    const auto rows = m_database.Ask("SELECT value, visibility FROM pairs WHERE store = ? AND key = ?", {store, key});
    if (rows.empty()) return std::nullopt;
    Pair pair;
    pair.set_store_id(store);
    pair.set_key(key);
    pair.set_value(rows.front().Text(0));
    pair.set_visibility(Visibility(rows.front().Int(1)));
    return pair;
  }

  void Delete(const std::string& store, const std::string& key) {
    m_database.Run("DELETE FROM pairs WHERE store = ? AND key = ?", {store, key});
  }

 private:
  Database& m_database;
};

// A player's preferences are nobody else's to read or change.
template <class Method>
void OnOwnStore(Portal& portal, std::function<typename Method::Response(const typename Method::Request&)> handler) {
  OnSignedIn<Method>(
      portal,
      [handler = std::move(handler)](const Account& who,
                                     const typename Method::Request& request) -> Answer<typename Method::Response> {
        if (request.store_id().starts_with("PlayerPrefs_") && request.store_id() != "PlayerPrefs_" + who.IdText())
          return Refusal{engine::Status::PermissionDenied, "another player's store"};
        return handler(request);
      });
}

const Serves keyValueStore([](Portal& portal) {
  OnOwnStore<rpc::KVStore::BatchGetPublicPairs>(portal, [&portal](const BatchGetPublicPairsRequest& request) {
    BatchGetPublicPairsResponse response;
    for (const auto& key : request.keys())
      if (const auto pair = portal.Get<Pairs>().Find(request.store_id(), key)) (*response.mutable_pairs())[key] = *pair;
    return response;
  });
  OnOwnStore<rpc::KVStore::BatchCreateOrUpdatePublicPairs>(
      portal, [&portal](const BatchCreateOrUpdatePublicPairsRequest& request) {
        portal.Get<Database>().Together([&] {
          for (const auto& pair : request.pairs()) portal.Get<Pairs>().Put(request.store_id(), pair);
        });
        return Empty();
      });
  OnOwnStore<rpc::KVStore::BatchDeletePublicPairs>(portal, [&portal](const BatchDeletePublicPairsRequest& request) {
    for (const auto& key : request.keys()) portal.Get<Pairs>().Delete(request.store_id(), key);
    return Empty();
  });
});

}  // namespace
}  // namespace localportal
