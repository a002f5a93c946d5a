#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/assets/repository.pb.h"

namespace content {

using OnFindResponse = engine::Result<quillongames::api::assets::FindResponse>;

// Asks the backend which files there are for an app, a platform and a version.
class AssetsRepositoryService : public engine::Service {
 public:
  void GetResources(const quillongames::api::assets::FindRequest& request,
                    engine::Reply<quillongames::api::assets::FindResponse> reply);
};

}  // namespace content
