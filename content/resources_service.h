#pragma once
#include <optional>
#include <string>
#include <vector>

#include "content/resources_descriptor.h"
#include "engine/app.h"
#include "engine/result.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "quillongames/api/assets/repository.pb.h"

namespace content {

enum class ErrorTypes {
  UNKNOWN = 0,
  ALREADY_CHECKING_RESOURCES = 1,
  DESCRIPTOR_STORED_CORRUPTED = 2,
  DESCRIPTOR_PACKAGED_CORRUPTED = 3,
  DESCRIPTOR_REMOTE_UNAVAILABLE = 4,
  ERROR_STORING_PACKAGED_RESOURCE = 5,
  ERROR_STORING_REMOTE_RESOURCE = 6,
  DESCRIPTOR_STORED_UNAVAILABLE = 7,
};

struct ErrorData {
  ErrorTypes ErrorType = ErrorTypes::UNKNOWN;
  std::string ProductId;
  std::string ResourceId;                          // of a file that could not be fetched or kept
  engine::Status Cause = engine::Status::Unknown;  // … and why: ResourceExhausted means that the disk is full
};

// Keeps the list of the files that one product has or could have, and fetches those that are asked for. The list is
// made of three: the one packed with the app, the one kept on the device, and the backend's. One check or download
// runs at a time; each ends with exactly one of the notices, and the service is ready again before it is told.
// Use AssetsContentManager, which waits for its turn.
class ResourcesService : public engine::Service {
 public:
  static constexpr const char* JSON_FILE_NAME = "storedFiles.json";
  // The folder of all that was fetched, and of the list, in the data folder.
  static constexpr const char* StoredResourcesPath = "Ballomar_cache";

  engine::Signal<const std::string& /*product*/> ResourcesUpdated;
  engine::Signal<const std::string&, const ErrorData&> ErrorCheckingResources;
  engine::Signal<const std::string&, const std::vector<std::string>& /*ids*/> RemoteResourcesDownloaded;
  // The parts that have come of one file and of all, 0 to 1; at most once in a frame.
  engine::Signal<const std::string&, const std::string& /*id*/, double, double> RemoteResourcesDownloadProgress;
  engine::Signal<const std::string&, const std::vector<std::string>&, const ErrorData&> ErrorDownloadingRemoteResources;

  ResourcesService();

  void Setup(const std::string& productId, const std::string& commonRemoteResourceUrl,
             bool downloadRemoteResourcesAfterComparing);
  void CheckResources(const std::string& productId, const std::string& language = {});
  void DownloadRemoteResources(const std::string& productId, std::vector<std::string> resourceIds);
  bool IsReady() const { return !m_isRunning; }

  // Null until they have been read.
  const ResourcesDescriptor* GetPackagedResourcesDescriptor() const { return Seen(m_packaged); }
  const ResourcesDescriptor* GetStoredResourcesDescriptor() const { return Seen(m_stored); }
  const ResourcesDescriptor* GetRemoteResourcesDescriptor() const { return Seen(m_remote); }

  // Where a file is: "qrc:/packed/…", a path in the data folder, or a web address.
  std::string GetTranslatedURL(const std::string& url) const;
  void UpdateCommonRemoteResourcesUrl(const std::string& url) { m_commonRemoteResourceUrl = url; }

 private:
  using Copy = std::optional<ResourcesDescriptor>;
  static const ResourcesDescriptor* Seen(const Copy& copy) { return copy ? &*copy : nullptr; }

  engine::Routine Check(std::string language);
  std::optional<ErrorTypes> ReadOwnLists(const ClientData& client);
  std::optional<ErrorTypes> TakeRemote(const quillongames::api::assets::FindResponse& found, const ClientData& client);
  engine::Routine Fetch(std::optional<std::vector<std::string>> resourceIds);  // none: all that is missing
  engine::Result<engine::Nothing> StoreList() const;

  // Drops what is not ours, unsafe or superseded, and finds out which files are missing.
  void SanitizeDescriptor(ResourcesDescriptor& descriptor) const;
  bool IsSafe(const ResourceData& resource) const;

  bool Begin(const std::string& productId);
  std::string End();  // gives the product whose turn it was
  void CompleteWithError(ErrorData error);

  std::string m_commonRemoteResourceUrl;
  bool m_downloadRemoteResourcesAfterComparing = false;
  bool m_isPackageDamaged = false;
  bool m_isRunning = false;
  std::string m_productId;  // of the check or download that runs
  Copy m_packaged, m_stored, m_remote;
};

}  // namespace content
