#pragma once
#include <QtGui/QImage>
#include <deque>

#include "engine/app.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "engine/stacked.h"
#include "marketplace/catalogue.h"

namespace marketplace {

// A picture of a figure, or of a thing on one.
struct FigureOrder {
  std::vector<rules::outfit::Worn> Worn;
  QRectF Part{0, 0, 1, 1};       // each side from 0 to 1; it may reach beyond
  const Thing* Shown = nullptr;  // this one is shown whole in the middle if it would stick out
  int Width = 0;                 // in pixels, at most; 0 leaves it as large as it is drawn
  std::string Key() const;
};

// Fetches the layers of figures, and stacks them beside the main thread. Files and finished pictures are kept for as
// long as the shop is open.
class Figures : public engine::Service {
 public:
  // Draws it unless that was done already, and answers with its key.
  std::string Order(const FigureOrder& order);
  // Null until it is drawn.
  QImage Drawn(const std::string& key) const;
  engine::Signal<std::string> OnDrawn;  // its key
  void Forget();

  // The pale doll on which things are shown; a face is shown on me, with my skin and hair.
  static std::vector<Worn> DollWith(const Catalogue& catalogue, const Worn& shown, const std::vector<Worn>& me);
  // The body below what somebody wears.
  static std::vector<Worn> WithBody(const Catalogue& catalogue, std::vector<Worn> worn);

 private:
  struct Fetched {
    bool HasCome = false;
    bool IsLost = false;  // it may come another time
    engine::PictureLayer Layer;
  };
  // The newest of what takes up memory.
  template <class Item>
  struct Store {
    std::map<std::string, Item> Items;
    std::deque<std::pair<std::string, int64_t>> Sizes;  // in bytes; the oldest first
    int64_t Bytes = 0;
    void Count(const std::string& key, int64_t bytes);
  };
  engine::Routine Draw(FigureOrder order, std::string key);
  std::shared_ptr<Fetched> Fetch(const std::string& name);
  engine::Routine Load(std::string path, std::shared_ptr<Fetched> into);

  Store<std::shared_ptr<Fetched>> m_layers;
  Store<QImage> m_pictures;
  std::vector<std::string> m_drawing;
};

}  // namespace marketplace
