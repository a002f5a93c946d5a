#include "core/configuration/build_information.h"

#include "engine/app.h"
#include "engine/device.h"
#include "engine/packed.h"

namespace core {

GruskSpyModel GruskSpyModel::Read() {
  GruskSpyModel model;
  FromJson(engine::Packed::Read("grusk.json").Data, model);
  return model;
}

std::string GetAppVersion() {
  const std::string number = GruskSpyModel::Read().build_number;
  return "v " + engine::App::Current().Get<engine::Device>().Facts().AppVersion +
         (number.empty() ? "" : " b " + number);
}

}  // namespace core
