#include "liveops/pictures.h"

#include <QtCore/QBuffer>
#include <QtGui/QImageReader>

#include "engine/web.h"

namespace liveops {

using engine::Result;

namespace {

void TellMissing(const std::string& url, const std::string& why) {
  qWarning("[LiveOpsService] The picture %s is missing: %s", url.c_str(), why.c_str());
}

QByteArray BytesOf(const std::string& file) { return QByteArray::fromRawData(file.data(), qsizetype(file.size())); }

bool IsPicture(const std::string& file) {
  QByteArray bytes = BytesOf(file);
  QBuffer buffer(&bytes);
  return QImageReader(&buffer).canRead();
}

}  // namespace

void Pictures::Prepare(const std::vector<std::string>& urls) {
  for (const auto& url : urls) {
    if (!engine::Web::IsAddress(url) || !m_pictures.try_emplace(url).second) continue;
    Get<engine::Web>().Get(url, {this, [this, url](const Result<engine::WebAnswer>& answer) {
                                   if (answer && IsPicture(answer.Data.Body)) {
                                     m_pictures[url] = answer.Data.Body;
                                     return;
                                   }
                                   TellMissing(url, answer ? "it is no picture" : answer.Error);
                                   m_pictures.erase(url);  // the next content may have more luck
                                 }});
  }
}

QImage Pictures::Cached(const std::string& url) const {
  const auto found = m_pictures.find(url);
  return found == m_pictures.end() ? QImage() : QImage::fromData(BytesOf(found->second));
}

void Pictures::Download(const std::string& url, engine::Reply<QImage> reply) {
  Get<engine::Web>().GetPicture(url, {this, [url, reply](const Result<QImage>& answer) {
                                        if (!answer) TellMissing(url, answer.Error);
                                        reply(answer);
                                      }});
}

}  // namespace liveops
