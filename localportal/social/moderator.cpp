// Keeps order in the channels: whoever says the same again and again is silent for a minute.
#include "localportal/people/residents.h"
#include "localportal/social/bans.h"
#include "localportal/social/channels.h"

namespace localportal {
namespace {

using chat::api::channel::v1::Event;

constexpr int Patience = 5;
constexpr int64_t SecondsOfSilence = 60;
constexpr double SecondsOfMemory = 60;  // "gg" after each match bothers nobody
constexpr const char *Resource = "chat:veltra", *Reason = "CHAT_REASON_REPEATS";

class Moderator : public engine::Owner {
 public:
  explicit Moderator(Portal& portal) : m_portal(portal) {
    portal.Get<Channels>().AtPost([this](const Channels::Message& line) { Read(line); });
  }
  ~Moderator() { EndLife(); }

 private:
  void Read(const Channels::Message& line) {
    if (m_portal.Get<Residents>().IsResident(std::atoll(line.text().sender().c_str()))) return;
    if (line.text().custom_type() == "spectatorJoined") return;  // their app says it, not they
    auto& last = m_last[line.text().sender()];
    const double now = engine::Loop::Current().RealTime();
    if (last.Words != line.text().body() || now > last.Since + SecondsOfMemory) last = {line.text().body(), now};
    if (++last.Times < Patience) return;
    last.Times = 0;
    Silence(std::atoll(line.text().sender().c_str()), line.channel_id());
  }

  engine::Routine Silence(int64_t player, std::string channel) {
    const auto who = m_portal.Get<Accounts>().Find(player);
    if (!who) co_return;
    m_portal.Get<Bans>().Impose(player, Resource, SecondsOfSilence, Reason);
    Event banned, told, free;
    banned.mutable_member_banned()->set_channel_id(channel);
    banned.mutable_member_banned()->set_member_id(who->IdText());
    banned.mutable_member_banned()->mutable_duration()->set_seconds(SecondsOfSilence);
    banned.mutable_member_banned()->set_reason(Reason);
    told.mutable_system_notification_posted()->set_channel_id(channel);
    told.mutable_system_notification_posted()->set_message("VJBAN_USER_COMMAND");
    auto& channels = m_portal.Get<Channels>();
    channels.Announce(channel, banned);
    channels.Announce(channel, told, {{"nick", who->Username}, {"resource", Resource}});
    co_await engine::RealSeconds(double(SecondsOfSilence));
    free.mutable_member_unbanned()->set_channel_id(channel);
    free.mutable_member_unbanned()->set_member_id(std::to_string(player));
    channels.Announce(channel, free);
  }

  struct Said {
    std::string Words;
    double Since = 0;
    int Times = 0;  // in a row
  };

  Portal& m_portal;
  std::map<std::string, Said> m_last;  // by player
};

const Serves moderator([](Portal& portal) { portal.Get<Moderator>(); });

}  // namespace
}  // namespace localportal
