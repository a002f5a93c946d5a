#include "core/storage/reconnect_auto_refresh.h"

namespace core {

void ReconnectAutoRefresh::SetAutoRefreshFlag(bool autoRefreshing) {
  auto& preferences = Get<PlayerPrefService>();
  preferences.SetBool(PlayerPrefUtils::WebAutoRefreshingKey, autoRefreshing);
  preferences.Save();
}

bool ReconnectAutoRefresh::IsAutoRefreshing() {
  if (!Get<PlayerPrefService>().GetBool(PlayerPrefUtils::WebAutoRefreshingKey)) return false;
  SetAutoRefreshFlag(false);
  return true;
}

}  // namespace core
