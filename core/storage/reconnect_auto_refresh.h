#pragma once
#include "core/storage/player_pref_service.h"

namespace core {

// Remembers over a page's reload that the app itself has asked for it. Only a browser reloads.
class ReconnectAutoRefresh : public engine::Service {
 public:
  static constexpr double IntervalDelay = 2;  // seconds that a table shows it

  void Refresh() { SetAutoRefreshFlag(true); }
  void SetAutoRefreshFlag(bool autoRefreshing);
  // True once after a Refresh.
  bool IsAutoRefreshing();
};

}  // namespace core
