#include "liveops/pictures.h"

#include "engine/web.h"

namespace liveops {

using engine::Result;

void Pictures::Prepare(const std::vector<std::string>& urls) {
  for (const auto& url : urls) {
    if (!engine::Web::IsAddress(url) || !m_pictures.try_emplace(url).second) continue;
    Download(url, {this, [this, url](const Result<QImage>& picture) {
                     if (picture)
                       m_pictures[url] = picture.Data;
                     else
                       m_pictures.erase(url);  // the next content may have more luck
                   }});
  }
}

QImage Pictures::Cached(const std::string& url) const {
  const auto found = m_pictures.find(url);
  return found == m_pictures.end() ? QImage() : found->second;
}

void Pictures::Download(const std::string& url, engine::Reply<QImage> reply) {
  Get<engine::Web>().GetPicture(url, {this, [url, reply](const Result<QImage>& answer) {
                                        if (!answer)
                                          qWarning("[LiveOpsService] The picture %s is missing: %s", url.c_str(),
                                                   answer.Error.c_str());
                                        reply(answer);
                                      }});
}

}  // namespace liveops
