#include <map>

#include "localportal/portal.h"
#include "quillongames/api/social/reports/reports.rpc.h"

namespace localportal {
namespace {

using quillongames::api::social::reports::ReportRequest;
using quillongames::api::social::reports::ReportResponse;

// Who reported whom, and when.
class Reports {
 public:
  explicit Reports(Portal&) {}

  Answer<ReportResponse> Take(const ReportRequest& request) {
    constexpr auto Pause = std::chrono::hours(24);
    const auto now = engine::Loop::Current().Utc();
    const auto [last, isFirst] = m_last.try_emplace({request.reporter_id(), request.reported_id()}, now);
    if (!isFirst && now - last->second < Pause) return Refusal{engine::Status::AlreadyExists, "reported already"};
    last->second = now;
    return ReportResponse();
  }

 private:
  std::map<std::pair<std::string, std::string>, engine::Loop::Wall> m_last;
};

const Serves serves([](Portal& portal) {
  portal.On<rpc::Reporting::Report>(
      [&portal](const Caller&, const ReportRequest& request) { return portal.Get<Reports>().Take(request); });
});

}  // namespace
}  // namespace localportal
