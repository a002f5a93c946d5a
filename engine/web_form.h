#pragma once
#include "engine/web.h"

namespace engine {

// Fields as forms and queries carry them: "name=value&…", percent-encoded.
std::string Encoded(const WebPairs& fields);

}  // namespace engine
