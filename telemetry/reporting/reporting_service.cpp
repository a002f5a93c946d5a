#include "telemetry/reporting/reporting_service.h"

#include "net/logged.h"
#include "net/network.h"
#include "quillongames/api/social/reports/reports.rpc.h"

namespace telemetry {

using quillongames::api::social::reports::ReportRequest;
using quillongames::api::social::reports::ReportResponse;

void ReportingService::Report(const ReportRequest& request, engine::Reply<ReportResponse> reply) {
  Get<net::Network>().Call<rpc::Reporting::Report>(
      request, net::Metadata::RandomlySharded(),
      net::Logged(this, "[ReportsServiceMobile] Error Report: ", std::move(reply)),
      net::ByHand("report " + request.reported_id()));
}

}  // namespace telemetry
