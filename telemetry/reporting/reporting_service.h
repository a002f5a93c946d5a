#pragma once
#include <quillongames/api/social/reports/reports.pb.h>

#include "engine/app.h"
#include "engine/reply.h"

namespace telemetry {

using OnReportResponse = engine::Result<quillongames::api::social::reports::ReportResponse>;

// Through which a player reports another. The code AlreadyExists says that they have to wait before the next time.
class ReportingService : public engine::Service {
 public:
  void Report(const quillongames::api::social::reports::ReportRequest& request,
              engine::Reply<quillongames::api::social::reports::ReportResponse> reply);
};

}  // namespace telemetry
