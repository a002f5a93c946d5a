/*
 * Passes a find request on to the backend's repository, with repeated tries, and hands the
 * caller's reply straight to the network call.
 */
#include "content/assets_repository_service.h"

#include <QtCore/QUuid>

#include "net/network.h"
#include "quillongames/api/assets/repository.rpc.h"

namespace content {

void AssetsRepositoryService::GetResources(const quillongames::api::assets::FindRequest& request,
                                           engine::Reply<quillongames::api::assets::FindResponse> reply) {
  // A new random id for each request, so that requests do not share one shard key.
  const auto anyServer = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
  Get<net::Network>().Call<rpc::Repository::Find>(request, net::Metadata::Sharded(anyServer), std::move(reply),
                                                  {.Tries = net::Retry::Growing()});
}

}  // namespace content
