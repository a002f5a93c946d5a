#include <fstream>

#include "engine/bundle_index.h"
#include "engine/bundles.h"
#include "engine/preferences.h"
#include "fuzz/reader.h"

namespace {

// Its file, as it may lie on the disk after an accident.
const Reader preferences("preferences", [](const std::string& bytes) {
  const auto folder = engine::App::Current().Options().DataFolder;
  { std::ofstream(folder / "preferences.txt", std::ios::binary) << bytes; }
  std::vector<std::string> keys;
  {
    engine::Preferences read;
    keys = read.Keys();
    for (const auto& key : keys) {
      read.GetInt(key);
      read.GetFloat(key);
      read.GetString(key);
      read.GetBool(key);
    }
    read.SetBool("written anew", !read.GetBool("written anew"));
  }
  engine::Preferences again;
  for (const auto& key : keys) Demand(again.Has(key), "a preference is lost when they are written");
});

// A container that passes for whole must not lead Qt astray.
const Reader bundle("bundle", [](const std::string& bytes) {
  if (!engine::ReadBundleIndex(QByteArrayView(bytes.data(), qsizetype(bytes.size())))) return;
  { std::ofstream(engine::App::Current().Options().DataFolder / "bundle", std::ios::binary) << bytes; }
  const auto opened = Get<engine::Bundles>().Open("bundle", "bundle");
  if (!opened) return;
  for (const auto& path : opened.Data.List()) opened.Data.Read(path);
});

}  // namespace
