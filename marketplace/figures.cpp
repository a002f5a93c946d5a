/*
 * Makes the pictures of dressed figures. Order gives back a key at once and starts Draw, which
 * fetches the layers from the portal, has them stacked in the background and tells the key through
 * OnDrawn; Drawn then gives the picture. Layers are kept by path and finished pictures by key, in
 * two stores that each drop their oldest when they grow too big. m_drawing holds the keys in
 * progress, so that the same order isn't drawn twice at a time.
 */
#include "marketplace/figures.h"

#include <algorithm>

#include "engine/background.h"
#include "engine/web.h"
#include "profile/user_session_data.h"

namespace marketplace {
namespace {

constexpr int64_t MostBytes = 150 << 20;  // of layers, and as many of finished pictures
constexpr int Tries = 3;
constexpr double PauseBetweenTries = 1;
constexpr double HeadEnds = 0.44;  // a part that ends above it shows the head, without the raised hand
constexpr const char* DollColour = "F4F6FF";

// Sleeps on every tile. The portal has its pictures, but nobody can wear it.
const Thing& DollsFace() {
  // Static, because outfits hold a pointer to it.
  static const Thing face = [] {
    Thing plain;
    plain.Kind = "FULLFACES";
    plain.IsSkin = true;
    plain.Layers = {{"all_face_plain", 60, true}, {"all_face_plain_1_look", 62}};
    return plain;
  }();
  return face;
}

struct FigureLayer {
  engine::PictureLayer Layer;
  QColor Tint;
  bool IsShown;
};

QImage Stack(const std::vector<FigureLayer>& layers, QRectF part, int width) {
  QRectF shown;
  // What the tile is about may reach beyond its sides, like wide wings; then the part is widened
  // and centred on it.
  for (const auto& one : layers)
    if (one.IsShown) shown |= one.Layer.Extent();
  if (shown.isValid() && (shown.left() < part.left() || shown.right() > part.right())) {
    constexpr double Margin = 1.08;
    // Both sides grow by one factor, so the tile's ratio stays. A thing 0.6 wide and 0.4 high in a
    // part of 0.5 by 0.5 gives 1.08 * 0.6 / 0.5 = 1.296, and a part of 0.648 by 0.648.
    part.setSize(part.size() *
                 std::max({1.0, Margin * shown.width() / part.width(), Margin * shown.height() / part.height()}));
    part.moveCenter(shown.center());
  }
  engine::Stacked stacked(part);
  for (const auto& one : layers) stacked.Add(one.Layer, one.Tint);
  const QImage& picture = stacked.Picture();
  // Pictures are made smaller but not larger, and a width of 0 leaves them as they are.
  return width > 0 && width < picture.width() ? picture.scaledToWidth(width, Qt::SmoothTransformation) : picture;
}

void AddBody(const Catalogue& catalogue, std::vector<Worn>& worn, const std::string& skin) {
  for (const Thing* thing : catalogue.Things)
    if (!Catalogue::IsShown(thing->Kind) && thing->IsSkin) worn.push_back({thing, skin});
}

}  // namespace

std::string FigureOrder::Key() const {
  std::string key = std::to_string(Width);
  // Sides are written with six digits after the point; parts that differ by less share a key.
  for (const double side : {Part.x(), Part.y(), Part.width(), Part.height()}) key += " " + std::to_string(side);
  for (const auto& one : Worn) key += " " + std::to_string(one.What->Id) + one.Colour;
  return key;
}

std::vector<Worn> Figures::DollWith(const Catalogue& catalogue, const Worn& shown, const std::vector<Worn>& me) {
  // Clothes are shown on the doll. A face or other skin thing is shown on me without clothes, in
  // the place of mine of that kind and in my colour.
  if (!shown.What->IsSkin) {
    std::vector<Worn> doll = {{&DollsFace(), DollColour}};
    AddBody(catalogue, doll, DollColour);
    doll.push_back(shown);
    return doll;
  }
  std::vector<Worn> bare;
  for (const Worn& one : me)
    if (one.What->IsSkin || one.What->Kind == "HAIRS")
      bare.push_back(one.What->Kind == shown.What->Kind ? Worn{shown.What, one.Colour} : one);
  return bare;
}

std::vector<Worn> Figures::WithBody(const Catalogue& catalogue, std::vector<Worn> worn) {
  const auto face = std::find_if(worn.begin(), worn.end(), [](const Worn& one) { return one.What->IsSkin; });
  // The colour is copied first, since AddBody adds to worn and may leave the iterator pointing
  // nowhere.
  AddBody(catalogue, worn, face == worn.end() ? DollColour : std::string(face->Colour));
  return worn;
}

std::string Figures::Order(const FigureOrder& order) {
  std::string key = order.Key();
  if (m_pictures.Items.contains(key) || std::find(m_drawing.begin(), m_drawing.end(), key) != m_drawing.end())
    return key;
  // Entered before Draw starts, as Draw takes the key out again when it is done.
  m_drawing.push_back(key);
  Draw(order, key);
  return key;
}

QImage Figures::Drawn(const std::string& key) const {
  const auto found = m_pictures.Items.find(key);
  return found == m_pictures.Items.end() ? QImage() : found->second;
}

void Figures::Forget() {
  m_layers = {};
  m_pictures = {};
}

template <class Item>
void Figures::Store<Item>::Count(const std::string& key, int64_t bytes) {
  Sizes.emplace_back(key, bytes);
  Bytes += bytes;
  // The item counted last stays even if it is too big alone, or it would be gone before anybody
  // could use it. Age goes by when a thing was counted, not by when it was last seen.
  while (Bytes > MostBytes && Sizes.size() > 1) {
    Bytes -= Sizes.front().second;
    Items.erase(Sizes.front().first);
    Sizes.pop_front();
  }
}

std::shared_ptr<Figures::Fetched> Figures::Fetch(const std::string& name) {
  const bool isBoy = engine::App::Current().Get<profile::UserSessionData>().Gender == profile::UserGender::Male;
  const std::string path = (isBoy ? "BOY/" : "GIRL/") + name + ".png";
  auto& fetched = m_layers.Items[path];
  // The entry is there before its picture, so a second figure with this layer waits for the same
  // download.
  if (!fetched) {
    fetched = std::make_shared<Fetched>();
    Load(path, fetched);
  }
  return fetched;
}

// A picture that never comes is left out. If it isn't the portal that has none, it is asked for again later.
engine::Routine Figures::Load(std::string path, std::shared_ptr<Fetched> into) {
  const std::string url = engine::App::Current().Get<profile::UserSessionData>().AssetsUrl + "/bazaar/catalog/" + path;
  engine::Result<engine::WebAnswer> answer;
  for (int tries = 0; tries < Tries && !answer; ++tries) {
    if (tries > 0) co_await engine::RealSeconds(PauseBetweenTries);
    answer = co_await engine::Answer<engine::WebAnswer>([&url](engine::Reply<engine::WebAnswer> reply) {
      engine::App::Current().Get<engine::Web>().Get(url, std::move(reply));
    });
    // The portal has no such picture, so asking again is no use. Other failures get three tries
    // with a second between them.
    if (answer.Data.Status == 404) break;
  }
  const std::function<engine::Result<engine::PictureLayer>()> decode = [bytes = std::move(answer.Data.Body)] {
    return engine::Result<engine::PictureLayer>::Success(
        engine::PictureLayer(QImage::fromData(QByteArrayView(bytes.data(), qsizetype(bytes.size())))));
  };
  if (answer)
    into->Layer = (co_await engine::Answer<engine::PictureLayer>([&](engine::Reply<engine::PictureLayer> reply) {
                    engine::InBackground<engine::PictureLayer>("a layer", decode, std::move(reply));
                  })).Data;
  into->HasCome = true;
  into->IsLost = !answer && answer.Data.Status != 404;
  // Figures that wait hold the entry themselves, so it can leave the store, and the next Fetch
  // starts anew. A layer that the portal lacks is kept empty and not asked for again.
  if (into->IsLost)
    m_layers.Items.erase(path);
  else
    m_layers.Count(path, into->Layer.Picture.sizeInBytes());
}

engine::Routine Figures::Draw(FigureOrder order, std::string key) {
  const bool isHead = order.Part.bottom() < HeadEnds;
  struct Part {
    std::shared_ptr<Fetched> Has;
    QColor Tint;
    bool IsShown;
  };
  std::vector<Part> parts;
  // Whatever points into the catalogue, the worn things and Shown, is read in this loop, before
  // the first wait.
  for (const auto& picture : rules::outfit::Drawn(order.Worn)) {
    if (picture.IsHidden) continue;
    const std::string name = rules::outfit::PlainName(picture.Name), place = rules::outfit::PlaceOf("", name);
    if (isHead && (place == "_thumb" || place == "_hand")) continue;
    const bool isShown = order.Shown && std::any_of(order.Shown->Layers.begin(), order.Shown->Layers.end(),
                                                    [&](const auto& layer) { return layer.name == name; });
    const QColor tint = picture.Colour.empty() ? QColor() : QColor(u'#' + QString::fromStdString(picture.Colour));
    parts.push_back({Fetch(picture.Name), tint, isShown});
  }
  // The parts share ownership of their layers, which therefore outlast Forget and a full store.
  co_await engine::Until(
      [&parts] { return std::all_of(parts.begin(), parts.end(), [](const Part& part) { return part.Has->HasCome; }); });
  std::vector<FigureLayer> layers;
  for (const Part& part : parts) layers.push_back({part.Has->Layer, part.Tint, part.IsShown});
  const std::function<engine::Result<QImage>()> stack = [layers = std::move(layers), part = order.Part,
                                                         width = order.Width] {
    return engine::Result<QImage>::Success(Stack(layers, part, width));
  };
  const auto drawn = co_await engine::Answer<QImage>(
      [&stack](engine::Reply<QImage> reply) { engine::InBackground<QImage>("a figure", stack, std::move(reply)); });
  std::erase(m_drawing, key);
  // Must come before OnDrawn, whose listeners ask Drawn for this key.
  m_pictures.Items[key] = drawn.Data;
  OnDrawn(key);
  if (std::any_of(parts.begin(), parts.end(), [](const Part& part) { return part.Has->IsLost; }))
    m_pictures.Items.erase(key);  // seen as it is until it is wanted again
  else
    m_pictures.Count(key, drawn.Data.sizeInBytes());
}

}  // namespace marketplace
