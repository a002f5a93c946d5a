#include "tables/service/gambler.h"

namespace tables {

std::map<std::string, Gambler::Maker>& Gambler::All() {
  static std::map<std::string, Maker> all;
  return all;
}

}  // namespace tables
