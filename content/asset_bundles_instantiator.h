#pragma once
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace content {

// On the UI bus: all parts of a screen stand.
struct OnAssetBundlesLoaded {
  std::string identifier;
  FIELDS(identifier)
};

// A part of a screen whose pictures lie in a bundle.
struct BundleInfo {
  std::string AssetName;  // a QML type of the app
  std::string BundleId;   // empty if the part needs none
  QPointer<QQuickItem> ParentTr;
  int SiblingIndex = 0;  // its place among the parts below the same item, the lowest first
  QVariantMap Properties;
  bool generic = false;  // the bundle is called as it says, without BUNDLE_SUFIX
};

// Makes the parts of a screen as soon as their bundles are here.
class AssetBundlesInstantiator : public engine::Piece {
 public:
  static constexpr const char *BUNDLE_SUFIX = ".mobile", *BINGO_KEY = "BINGO";

  ~AssetBundlesInstantiator() { EndLife(); }

  // All of them; tells the UI bus when the last one stands or has failed to.
  void Load(std::vector<BundleInfo> parts, std::string identifier = BINGO_KEY);
  // Null if its bundle did not come or there is no such type.
  void LoadAndInstantiateBundle(const BundleInfo& part, engine::Reply<QQuickItem*> reply);

 private:
  engine::Routine WaitAndMake(BundleInfo part, std::string bundle, engine::Reply<QQuickItem*> reply);
};

}  // namespace content
