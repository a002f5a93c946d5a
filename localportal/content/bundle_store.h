#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "localportal/portal.h"
#include "quillongames/api/assets/repository.pb.h"

namespace localportal {

// The bundles that players download, from packed/bundles/NAME: the files in that folder, and those of the app's own
// pictures and sounds that its art.txt names, one a line. The web server has them under /bundles.
class BundleStore {
 public:
  using Files = std::map<std::string, std::string>;  // bytes by path

  explicit BundleStore(Portal& portal);

  // A new bundle, or a new revision of one.
  void Put(const std::string& name, Files files);
  std::string AddressOf(const std::string& name) const;  // "/bundles/NAME/REVISION"

  static std::string Pack(const Files& files);
  static const Files& FilesOf(const std::string& name);  // of a bundle in packed/bundles

  // What the backend tells of them; a test changes what it likes.
  std::vector<quillongames::api::assets::AssetsDescriptor> Listed;

 private:
  struct Content {
    BundleStore::Files Files;
    std::string Digest;
    std::string Packed;  // once somebody has fetched it
  };
  static const std::map<std::string, std::shared_ptr<Content>>& Sources();
  void Offer(const std::string& name, const std::shared_ptr<Content>& content, int revision);
  int RevisionOf(const std::string& name, const std::string& digest);

  std::map<std::string, int> m_revisions;
  Portal& m_portal;
};

}  // namespace localportal
