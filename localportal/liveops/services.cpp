// Jackpots, and what the portal says of itself.
#include "engine/loop.h"
#include "engine/routine.h"
#include "localportal/accounts/pots.h"
#include "quillongames/api/jackpot/jackpot.rpc.h"
#include "quillongames/api/ops/ops.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api;

google::protobuf::Timestamp Now() {
  google::protobuf::Timestamp now;
  now.set_seconds(
      std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count());
  return now;
}

jackpot::Jackpot Told(const std::string& id, const Pots::Pot& pot) {
  jackpot::Jackpot jackpot;
  jackpot.set_id(id);
  jackpot.set_amount(uint64_t(pot.Chips));
  if (pot.Winner) {
    jackpot.mutable_last_win()->set_winner(std::to_string(pot.Winner));
    jackpot.mutable_last_win()->set_amount(uint64_t(pot.Won));
    jackpot.mutable_last_win()->mutable_time()->set_seconds(pot.WonAt);
  }
  return jackpot;
}

class ServerNews : public engine::Owner {
 public:
  explicit ServerNews(Portal&) {}
  engine::Routine Tell(PushTo<ops::ServerInfoResponse> push, double interval) {
    while (push.IsOpen()) {
      ops::ServerInfoResponse info;
      *info.mutable_ts() = Now();
      info.set_version("1.0.0");
      info.set_hostname("localhost");
      push(info);
      co_await engine::RealSeconds(interval);
    }
  }
};

const Serves services([](Portal& portal) {
  portal.On<rpc::JackpotService::Read>([&portal](const Caller&, const jackpot::ReadRequest& request) {
    jackpot::ReadResponse response;
    *response.mutable_jackpot() = Told(request.jackpot_id(), portal.Get<Pots>().Read(request.jackpot_id()));
    return response;
  });
  portal.OnWatch<rpc::Ops::ServerInfo>(
      [&portal](const Caller&, const ops::ServerInfoRequest& request, PushTo<ops::ServerInfoResponse> push) {
        portal.Get<ServerNews>().Tell(std::move(push), double(std::max<int64_t>(1, request.interval().seconds())));
      });
});

}  // namespace
}  // namespace localportal
