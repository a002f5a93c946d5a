#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/result.h"

namespace engine {

// A bundle that is open. A copy is one more reference; with the last one it closes.
class Bundle {
 public:
  struct Opened;
  Bundle() = default;

  bool IsOpen() const { return m_opened != nullptr; }
  const std::string& Name() const;
  std::vector<std::string> List() const;  // the paths of all its files
  bool Has(const std::string& path) const;
  Result<std::string> Read(const std::string& path) const;
  // For QML and Sound; good while the bundle is open.
  std::string Url(const std::string& path) const;
  void Close() { m_opened.reset(); }

 private:
  friend class Bundles;
  explicit Bundle(std::shared_ptr<Opened> opened) : m_opened(std::move(opened)) {}
  std::shared_ptr<Opened> m_opened;
};

// Downloaded containers of pictures, sounds and tables: files made by `rcc --binary`. They never hold code: one
// with any other kind of file in it is refused, as is one that is cut or damaged.
class Bundles : public Service {
 public:
  // `file` is a path in the data folder, or the Url of a Packed file. A bundle that is open already gets one more
  // reference.
  Result<Bundle> Open(const std::string& name, const std::string& file);
  // The same, checked beside the main thread.
  void Load(const std::string& name, const std::string& file, Reply<Bundle> reply);

  bool IsOpen(const std::string& name) const;
  // Another reference to one that is open; a closed one if it is not.
  Bundle Find(const std::string& name) const;

 private:
  Result<Bundle> Keep(const Result<std::shared_ptr<Bundle::Opened>>& opening);

  std::map<std::string, std::weak_ptr<Bundle::Opened>> m_opened;
};

}  // namespace engine
