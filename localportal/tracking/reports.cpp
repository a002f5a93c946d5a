#include <map>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/social/reports/reports.rpc.h"

namespace localportal {
namespace {

using quillongames::api::social::reports::ReportRequest;
using quillongames::api::social::reports::ReportResponse;

// Who reported whom, and when.
class Reports {
 public:
  explicit Reports(Portal& portal) : m_portal(portal) {}

  Answer<ReportResponse> Take(const Account& reporter, const ReportRequest& request) {
    constexpr auto Pause = std::chrono::hours(24);
    const auto now = engine::Loop::Current().Utc();
    const auto [last, isFirst] = m_last.try_emplace({reporter.Id, request.reported_id()}, now);
    if (!isFirst && now - last->second < Pause) return Refusal{engine::Status::AlreadyExists, "reported already"};
    last->second = now;
    m_portal.CallChangesSomething();
    return ReportResponse();
  }

 private:
  Portal& m_portal;
  std::map<std::pair<int64_t, std::string>, engine::Loop::Wall> m_last;
};

const Serves reports([](Portal& portal) {
  OnSignedIn<rpc::Reporting::Report>(portal, [&portal](const Account& who, const ReportRequest& request) {
    return portal.Get<Reports>().Take(who, request);
  });
});

}  // namespace
}  // namespace localportal
