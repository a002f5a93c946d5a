// The portal's asset network, as far as the lobby's own tiles ask for it: their pictures are the app's.
#include <QtCore/QFile>
#include <map>

#include "localportal/http.h"

namespace localportal {
namespace {

// Pictures that are not called like their game's tile.
const std::map<std::string, std::string> Others = {
    {"CategoryBig_Bingo", "videobingo"},  // the tile of bingo has pictures of its own
    {"CategoryBig_Slots", "slots"},      {"Parchis", "parcheesi"},  {"Domino", "dominoes"},
    {"JogoDoBicho", "parrot"},           {"TexasHoldem", "holdem"}, {"Buraco2", "buraco"},
};

HttpAnswer PictureOf(const std::string& path) {
  const std::string file = path.substr(path.rfind('/') + 1), name = file.substr(0, file.find('.'));
  const auto other = Others.find(name);
  const auto picture = QString::fromStdString(other == Others.end() ? name : other->second).toLower();
  QFile art(QStringLiteral(":/art/%1.png").arg(picture));
  if (!art.open(QIODevice::ReadOnly)) return {.Status = 404};
  return {.Body = art.readAll().toStdString(), .Type = "image/png"};
}

const Serves thumbnails([](Portal& portal) {
  portal.Get<Http>().On("/veltrajuegos/Thumbnails/",
                        [](const HttpRequest& request) { return PictureOf(request.Path); });
});

}  // namespace
}  // namespace localportal
