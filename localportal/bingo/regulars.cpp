#include "localportal/bingo/regulars.h"

#include <algorithm>
#include <numeric>

#include "localportal/http.h"

namespace localportal {
namespace {

constexpr const char* IdPrefix = "regular";
constexpr int Faces = 32;  // people/regular1.png …; women and men by turns, as the names

constexpr const char* Names[] = {
    "Maribel",    "Manolo", "Lucía_22",  "Javi",      "La Yaya",   "Abuelo Pepe", "Montse",     "Curro",
    "Encarni",    "Iker",   "Valentina", "Andrés",    "Camila R.", "Mateo_10",    "Paola",      "Luis M.",
    "Francesca",  "Gino",   "Martina_3", "Matteo",    "Silvia",    "Zio Franco",  "Ornella",    "Luca",
    "Elena",      "Dario",  "Chloé",     "Enzo",      "Mamie Jo",  "Hugo",        "Camille",    "Papi René",
    "Sylvie",     "Lucas",  "Manon",     "Antoine",   "Léa_B",     "Didier",      "Mariana",    "Mehdi",
    "Dona Rosa",  "Duarte", "Beatriz",   "Seu Jorge", "Larissa",   "Pedro_L",     "Joana",      "Caio",
    "Petra",      "Zé",     "Ulrike",    "Klaus",     "Hannah",    "Opa Heinz",   "Emily",      "Felix",
    "Granny Bee", "Harry",  "Olivia",    "Oliver",    "Sofía",     "Big Al",      "Nonna Pina", "Alessandro"};

}  // namespace

rules::bingo::Avatar BingoAvatar(Portal& portal, const std::string& hash) {
  return {.sizes = {"cabecera", "normal", "maxi", "bust"},
          .base_url = portal.Get<Http>().Address(),
          .avatar_url = portal.Get<Http>().Address() + "/bazaar/avatar/render",
          .hash = hash};
}

std::vector<rules::bingo::Player> BingoRegulars::Some(Portal& portal, int count, rules::Chance& chance) {
  std::vector<int> who(std::size(Names));
  std::iota(who.begin(), who.end(), 0);
  chance.Shuffle(who);
  who.resize(size_t(std::clamp(count, 0, int(who.size()))));
  std::vector<rules::bingo::Player> regulars;
  for (const int i : who)
    regulars.push_back({.id = IdPrefix + std::to_string(i + 1),
                        .name = Names[i],
                        .level = 3 + i * 37 % 88,
                        .chips = 2'000 + i * 7'919 % 90 * 1'100,
                        .avatar = BingoAvatar(portal, {})});
  return regulars;
}

QImage BingoRegulars::FaceOf(const std::string& id) {
  if (!id.starts_with(IdPrefix)) return {};
  const int who = std::atoi(id.c_str() + std::string_view(IdPrefix).size());
  if (who < 1 || who > int(std::size(Names))) return {};
  return QImage(QStringLiteral(":/people/regular%1.png").arg((who - 1) % Faces + 1));
}

}  // namespace localportal
