// One session for each app that a player is signed in with. It lapses without heartbeats. Ids that open something are
// not kept as they are.
#include "localportal/accounts/accounts.h"
#include "localportal/accounts/passwords.h"
#include "quillongames/api/session/session.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api::session;
using engine::Status;

constexpr int64_t Lifetime = 600;  // seconds

class Sessions {
 public:
  explicit Sessions(Portal& portal) : m_database(portal.Get<Database>()) {
    portal.Get<Accounts>();  // its tables come first
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS sessions ("
        "id TEXT PRIMARY KEY, account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
        "expires_at INTEGER NOT NULL)");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS session_attributes ("
        "session TEXT NOT NULL REFERENCES sessions ON DELETE CASCADE, key TEXT NOT NULL, value TEXT NOT NULL,"
        "PRIMARY KEY (session, key))");
  }

  template <class Attributes>
  Session Open(int64_t account, const Attributes& attributes) {
    const std::string id = Passwords::Random(16);
    m_database.Together([&] {
      m_database.Run("DELETE FROM sessions WHERE expires_at < ?", {Database::Now()});
      m_database.Run("INSERT INTO sessions (id, account, expires_at) VALUES (?, ?, ?)",
                     {Passwords::Digest(id), account, Database::Now() + Lifetime});
      Write(id, attributes, true);
    });
    return Read(id);
  }

  bool IsOpen(const std::string& id, int64_t account) {
    return !m_database
                .Ask("SELECT 1 FROM sessions WHERE id = ? AND account = ? AND expires_at >= ?",
                     {Passwords::Digest(id), account, Database::Now()})
                .empty();
  }
  void KeepAlive(const std::string& id) {
    m_database.Run("UPDATE sessions SET expires_at = ? WHERE id = ?",
                   {Database::Now() + Lifetime, Passwords::Digest(id)});
  }
  void Close(const std::string& id) { m_database.Run("DELETE FROM sessions WHERE id = ?", {Passwords::Digest(id)}); }

  // Merged ones leave those alone that the session has already.
  template <class Attributes>
  void Write(const std::string& id, const Attributes& attributes, bool isReplacing) {
    const std::string how = isReplacing ? "REPLACE" : "IGNORE";
    for (const auto& [key, value] : attributes)
      if (key != "deviceID")  // a guest's name and password
        m_database.Run("INSERT OR " + how + " INTO session_attributes (session, key, value) VALUES (?, ?, ?)",
                       {Passwords::Digest(id), key, value});
  }

  Session Read(const std::string& id) {
    Session session;
    const std::string kept = Passwords::Digest(id);
    const auto row = m_database.Ask("SELECT account, expires_at FROM sessions WHERE id = ?", {kept}).at(0);
    session.set_id(id);
    session.set_user_id(std::to_string(row.Int(0)));
    session.mutable_ttl()->set_seconds(Lifetime);
    session.mutable_expires_at()->set_seconds(row.Int(1));
    for (const auto& one : m_database.Ask("SELECT key, value FROM session_attributes WHERE session = ?", {kept}))
      (*session.mutable_attributes())[one.Text(0)] = one.Text(1);
    return session;
  }

 private:
  Database& m_database;
};

// The calls about a session that is there already: they all answer with it, as it is afterwards.
template <class Method, class Change>
void OnSession(Portal& portal, Change change) {
  using Response = typename Method::Response;
  OnSignedIn<Method>(
      portal, [&portal, change](const Account& who, const typename Method::Request& request) -> Answer<Response> {
        auto& sessions = portal.Get<Sessions>();
        if (!sessions.IsOpen(request.id(), who.Id)) return Refusal{Status::NotFound, "no such session"};
        change(sessions, request);
        Response response;
        if constexpr (requires { response.mutable_session(); })
          *response.mutable_session() = sessions.Read(request.id());
        return response;
      });
}

const Serves sessions([](Portal& portal) {
  OnSignedIn<rpc::SessionService::Start>(
      portal, [&portal](const Account& who, const StartRequest& request) -> Answer<StartResponse> {
        if (request.user_id() != who.IdText()) return Refusal{Status::PermissionDenied, "not your account"};
        StartResponse response;
        *response.mutable_session() = portal.Get<Sessions>().Open(who.Id, request.attributes());
        return response;
      });
  OnSession<rpc::SessionService::Get>(portal, [](Sessions&, const GetRequest&) {});
  OnSession<rpc::SessionService::Heartbeat>(
      portal, [](Sessions& open, const HeartbeatRequest& request) { open.KeepAlive(request.id()); });
  OnSession<rpc::SessionService::Abandon>(
      portal, [](Sessions& open, const AbandonRequest& request) { open.Close(request.id()); });
  OnSession<rpc::SessionService::Set>(portal, [](Sessions& open, const SetRequest& request) {
    open.Write(request.id(), request.attributes(), request.strategy() == SetRequest::STRATEGY_REPLACE);
  });
});

}  // namespace
}  // namespace localportal
