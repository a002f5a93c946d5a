// The portal's asset network, as far as the lobby's own tiles ask for it: their pictures are the app's.
#include <QtCore/QFile>

#include "localportal/http.h"

namespace localportal {
namespace {

struct Thumbnail {
  const char *Path, *Picture;
};
constexpr Thumbnail Thumbnails[] = {
    {"Categories/CategoryBig_Bingo.png", "videobingo"},  // the tile of bingo has pictures of its own
    {"Categories/CategoryBig_Slots.png", "slots"},
    {"Others/Small/Parchis.png", "parcheesi"},
    {"Others/Small/Domino.png", "dominoes"},
    {"Others/Small/Chinchon.png", "chinchon"},
    {"Others/Small/JogoDoBicho.png", "parrot"},
    {"Others/Small/Tute.png", "tute"},
    {"Others/Small/TexasHoldem.png", "holdem"},
    {"Others/Small/Rummy.png", "rummy"},
    {"Others/Small/Buraco2.png", "buraco"},
    {"Others/Small/Belote.png", "belote"},
    {"Others/Small/JokerPoker.png", "jokerpoker"},
    {"Others/Small/BlackJack.png", "blackjack"},
    {"Others/Small/Roulette.png", "roulette"},
};

const Serves thumbnails([](Portal& portal) {
  for (const auto& thumbnail : Thumbnails)
    portal.Get<Http>().On(std::string("/veltrajuegos/Thumbnails/") + thumbnail.Path,
                          [picture = thumbnail.Picture](const HttpRequest&) -> HttpAnswer {
                            QFile file(QStringLiteral(":/art/%1.png").arg(QLatin1String(picture)));
                            if (!file.open(QIODevice::ReadOnly)) return {.Status = 404};
                            return {.Body = file.readAll().toStdString(), .Type = "image/png"};
                          });
});

}  // namespace
}  // namespace localportal
