/*
 * Registers readers that feed arbitrary bytes to the parsers of rankings, tournaments, resource
 * lists and remote files. Where a parser yields something, the readers also run the code that
 * works on the result.
 */
#include "content/csv_reader.h"
#include "content/end_points_configuration.h"
#include "content/remote_service.h"
#include "content/resources_descriptor.h"
#include "content/tournaments_model.h"
#include "fuzz/reader.h"

namespace {

const Reader ranking("ranking", [](const std::string& bytes) { content::TournamentsModel::ReadRanking(bytes); });

const Reader tournaments("tournaments", [](const std::string& bytes) {
  Get<content::EndPointsConfiguration>().tournaments.clear();  // asks nobody for the rankings
  Get<content::RemoteService>().SaveActiveTournament(bytes);
});

const Reader resources("resources", [](const std::string& bytes) {
  auto list = content::ResourcesDescriptor::Read(bytes);
  if (!list) return;
  list->KeepOneOfEach([](const auto&) {});
  // Compares the list with itself, so each entry meets its own twin.
  const auto merged = content::CompareResourcesDescriptor(*list, *list, {"1.2.3", "Android", "es"});
  for (const auto& resource : merged.listResourceData) merged.Find(resource.productId, resource.resourceId);
  // What was merged is written as JSON and read once more, which covers the way back too.
  ReadRecord<content::ResourcesDescriptor>(core::ToJson(merged));
});

const Reader remoteFiles("remote-files", [](const std::string& bytes) {
  auto& files = Get<content::RemoteService>();
  files.SaveConfig(bytes);
  files.SaveABTestData(bytes);
  // Reads back what the service holds after both saves, not the raw bytes.
  ReadRecord<content::AbTests>(files.RemoteABTestsData());
});

}  // namespace
