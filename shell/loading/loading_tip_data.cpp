#include "shell/loading/loading_tip_data.h"

#include <quillongames/api/liveops/operation.pb.h>

#include "shell/texts/mobile_localization.h"

namespace shell {

std::string LoadingTipData::GetRandomTip(quillongames::api::liveops::GameType type) {
  constexpr std::string_view Prefix = "GAME_TYPE_";
  const std::string name = quillongames::api::liveops::GameType_Name(type);
  if (!name.starts_with(Prefix)) return {};
  return engine::App::Current().Get<MobileLocalization>().FindAny("TIP_" + name.substr(Prefix.size()) + "_");
}

}  // namespace shell
