#include "net/any.h"

#include <QtCore/QDebug>

namespace net {

bool IsFieldOfType(const Any& field, const google::protobuf::Descriptor& type) {
  std::string_view name = field.type_url();
  const size_t slash = name.find('/');
  if (slash == name.npos) return false;
  name.remove_prefix(slash + 1);
  name = name.substr(0, name.find('/'));
  const std::string& wanted = type.full_name();
  return std::equal(name.begin(), name.end(), wanted.begin(), wanted.end(),
                    [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); });
}

void LogUnreadable(const Any& field) { qWarning("A record cannot be read: %s", field.type_url().c_str()); }

}  // namespace net
