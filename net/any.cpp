#include "net/any.h"

#include <QtCore/QDebug>

#include "net/lower.h"

namespace net {

bool IsFieldOfType(const Any& field, const google::protobuf::Descriptor& type) {
  std::string_view name = field.type_url();
  const size_t slash = name.find('/');
  if (slash == name.npos) return false;
  name.remove_prefix(slash + 1);
  name = name.substr(0, name.find('/'));
  return name == type.full_name() || Lower(std::string(name)) == Lower(type.full_name());
}

void LogUnreadable(const Any& field) { qWarning("A record cannot be read: %s", field.type_url().c_str()); }

}  // namespace net
