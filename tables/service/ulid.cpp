#include "tables/service/ulid.h"

#include <QtCore/QRandomGenerator>

#include "engine/loop.h"

namespace tables {

std::string NewUlid() {
  static constexpr char Letters[] = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";
  const auto now = engine::Loop::Current().Utc().time_since_epoch();
  auto time = uint64_t(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
  std::string id(26, '0');
  for (size_t i = 10; i-- > 0; time /= 32) id[i] = Letters[time % 32];
  for (size_t i = 10; i < id.size(); ++i) id[i] = Letters[QRandomGenerator::system()->bounded(32)];
  return id;
}

}  // namespace tables
