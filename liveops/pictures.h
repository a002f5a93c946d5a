#pragma once
#include <QtGui/QImage>
#include <map>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"

namespace liveops {

// The pictures behind popups: fetched when the content arrives, so that a popup needs not wait. They are kept as they
// came, a tenth of what they take as pixels.
class Pictures : public engine::Piece {
 public:
  // Fetches those that are not here yet; what is no web address is none.
  void Prepare(const std::vector<std::string>& urls);
  // Null if it has not arrived.
  QImage Cached(const std::string& url) const;
  // Fetches it anew, and keeps nothing.
  void Download(const std::string& url, engine::Reply<QImage> reply);

 private:
  std::map<std::string, std::string> m_pictures;  // the files' bytes; none while on their way
};

}  // namespace liveops
