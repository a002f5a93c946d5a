#include "core/navigation_service.h"

namespace core {

static const engine::Provides<INavigationService, NavigationService> provides;

}  // namespace core
