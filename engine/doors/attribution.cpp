#include "engine/doors/attribution.h"

namespace engine {
namespace {
const Provides<Attribution, PlayAttribution> attribution;
}

void PlayAttribution::SetDebug(bool debug) { Record(debug ? "SetDebug on" : "SetDebug off"); }
void PlayAttribution::Start(const std::string&, const std::string& appId) { Record("Start " + appId); }
void PlayAttribution::SendEvent(const std::string& name, const TextPairs& parameters) {
  Record("SendEvent " + name, parameters);
}
void PlayAttribution::WriteLog(const std::string& tag, const std::string& text) {
  Record("WriteLog " + tag + " " + text);
}

}  // namespace engine
