#include "profile/bans.h"

#include "core/game_names.h"
#include "net/lower.h"
#include "net/send.h"
#include "quillongames/api/social/bans/bans.rpc.h"

namespace profile {

using engine::Result;
using net::Lower;
using quillongames::api::social::bans::UserBansRequest;
using quillongames::api::social::bans::UserBansResponse;

void ChatBans::Ask(const std::string& userId, ChatBan::Scope scope, Reply reply) {
  if (m_bans) return reply.Succeed(First(scope));
  m_questions.push_back({scope, std::move(reply)});
  if (m_questions.size() == 1) Fetch(userId);
}

void ChatBans::Clear() {
  m_bans.reset();
  m_questions.clear();
  ++m_fetches;
}

void ChatBans::Fetch(const std::string& userId) {
  UserBansRequest request;
  request.set_user_id(userId);
  const auto answered = [this, fetch = ++m_fetches](const Result<UserBansResponse>& answer) {
    if (fetch != m_fetches) return;  // about somebody who has signed out
    if (answer) {
      const auto& bans = answer.Data.user_bans().bans();
      m_bans.emplace(bans.begin(), bans.end());
    }
    for (const auto& question : std::exchange(m_questions, {})) {
      if (answer)
        question.Asked.Succeed(First(question.Scope));
      else
        question.Asked.Fail(answer.Code, answer.Error);
    }
  };
  net::Send<rpc::SocialBans::UserBans>(this, "[SocialBansServiceMobile] Error UserBans: ", request,
                                       net::Metadata::RandomlySharded(), {this, answered});
}

std::optional<ChatBan> ChatBans::First(ChatBan::Scope scope) const {
  const std::chrono::duration<double> now = engine::Loop::Current().Utc().time_since_epoch();
  for (const auto& ban : *m_bans)
    if (ban.scope() == scope && (!ban.has_until() || double(ban.until().seconds()) > now.count())) return ban;
  return std::nullopt;
}

void ModerationBans::Add(ModerationBan ban) {
  ban.set_id(Lower(ban.id()));
  ban.set_resource_id(Lower(ban.resource_id()));
  // It holds already, also if the device's clock is slow.
  const auto now = std::chrono::floor<std::chrono::seconds>(engine::Loop::Current().Utc()).time_since_epoch().count();
  const bool isNew = !ban.has_create_time();
  auto& begin = *ban.mutable_create_time();
  begin.set_seconds(isNew ? now : std::min<int64_t>(begin.seconds(), now));
  m_bans[ban.id()] = std::move(ban);
}

void ModerationBans::Remove(const ModerationBan& ban) { m_bans.erase(Lower(ban.id())); }

std::optional<ModerationBan> ModerationBans::Active(const std::string& gameName, const std::string& kind) const {
  // In seconds: a ban for ever ends beyond what a clock with nanoseconds can tell.
  const auto endOf = [](const ModerationBan& ban) {
    return double(ban.create_time().seconds()) + double(ban.duration().seconds());
  };
  const std::chrono::duration<double> now = engine::Loop::Current().Utc().time_since_epoch();
  const ModerationBan* longest = nullptr;
  const auto covers = [&](const std::string& resource) {
    if (!resource.starts_with(kind + ":")) return false;
    const std::string scope = resource.substr(kind.size() + 1);
    if (scope == "veltra" || scope == gameName) return true;
    const auto type = core::TypeNamed(scope);
    return type != core::GameType() && type == core::TypeNamed(gameName);
  };
  for (const auto& [id, ban] : m_bans) {
    if (!covers(ban.resource_id())) continue;
    const double lastSecond = endOf(ban) - 1 + ban.create_time().nanos() * 1e-9;
    if (lastSecond <= now.count()) continue;
    if (!longest || endOf(ban) > endOf(*longest)) longest = &ban;
  }
  return longest ? std::optional(*longest) : std::nullopt;
}

}  // namespace profile
