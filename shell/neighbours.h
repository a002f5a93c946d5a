#pragma once
#include <string>

#include "engine/app.h"

namespace shell {

// Short notices at the screen's edge. A later room provides them; they may be absent.
class IToasts : public engine::Service {
 public:
  virtual void ShowToast(const std::string& text, bool isPositive) = 0;
};

}  // namespace shell
