#pragma once
#include <QtCore/QStringList>
#include <QtCore/QVariantMap>

#include "marketplace/figures.h"
#include "marketplace/shop.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "tables/frame/game_controller.h"

namespace marketplace {

// The orders of a list of things, by their numbers.
enum class SortMode { NAME_A, NAME_Z, RELEASE_NEW, RELEASE_OLD, PRICE_HIGH, PRICE_LOW };

// A tent at the fair where players dress: the shop's categories and shelves, the wardrobe and the basket. All that is
// seen follows from what I own, wear and have chosen.
class BazaarController : public tables::GameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(shell::ScrollRows* shelf READ Shelf CONSTANT)          // columns of tiles
  Q_PROPERTY(QString category MEMBER m_category NOTIFY changed)     // the open one's id
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)           // a text's key
  Q_PROPERTY(bool hasCostumes MEMBER m_hasCostumes NOTIFY changed)  // it shows costumes
  Q_PROPERTY(bool isWardrobe MEMBER m_isWardrobe NOTIFY changed)
  Q_PROPERTY(int count MEMBER m_count NOTIFY changed)  // of things on the shelf
  Q_PROPERTY(QImage figure MEMBER m_figure NOTIFY changed)
  Q_PROPERTY(bool isDressing MEMBER m_isDressing NOTIFY changed)  // the figure is being drawn
  Q_PROPERTY(QString skin MEMBER m_skin NOTIFY changed)
  Q_PROPERTY(QStringList filters MEMBER m_filters NOTIFY changed)  // ids of kinds; the first is empty and means all
  Q_PROPERTY(int filter MEMBER m_filter NOTIFY changed)
  Q_PROPERTY(int order MEMBER m_order NOTIFY changed)                    // a SortMode
  Q_PROPERTY(QString open MEMBER m_open NOTIFY changed)                  // "basket", "filter", "order" or "colours"
  Q_PROPERTY(QVariantMap colours MEMBER m_colours NOTIFY changed)        // to choose from: for a tile, or the skin
  Q_PROPERTY(QVariantMap chosenTile MEMBER m_chosenTile NOTIFY changed)  // whose colours they are
  Q_PROPERTY(QVariantMap basket MEMBER m_basket NOTIFY changed)
  Q_PROPERTY(bool isSaving MEMBER m_isSaving NOTIFY changed)     // or finding out how things stand: nothing changes
  Q_PROPERTY(bool isSaved MEMBER m_isSaved NOTIFY changed)       // just now
  Q_PROPERTY(QVariantMap notice MEMBER m_notice NOTIFY changed)  // how a save went; empty without one
  Q_PROPERTY(QImage face MEMBER m_face NOTIFY changed)           // on it

 public:
  explicit BazaarController(QObject* parent = nullptr) : GameController(parent) {}
  ~BazaarController() override { EndLife(); }

  shell::ScrollRows* Shelf() { return &m_shelf; }

 private:
  void Begin() override;
  const char* ReasonToStay() const override;
  bool WaitsForPlayer() const override { return false; }  // the basket is gone
  Farewell WordsToLeave() const override;
  engine::Routine Load();
  void TellLost();

  void OpenCategory(int index);
  void OpenWardrobe(bool isWardrobe);
  void Back();
  void Open(const QString& what);
  void TouchTile(int index);
  void TakeOffTile(int index);
  void ChooseColour(int index);
  void ShowColoursOf(int index);
  void PressBasket();
  engine::Routine Save();
  void TellSaved();
  engine::Routine CloseNotice();

  const Category* OpenedCategory() const;
  std::string Habit() const { return m_isWardrobe ? "WARDROBE" : m_category.toStdString(); }
  void FillShelf(bool isAnew);
  void Show();
  void ShowFigure();
  void ShowBasket();
  QVariantMap Tile(int index);
  QVariantMap CategoryTile(int index);
  QVariantMap ThingTile(int index);
  QVariantMap CostumeTile(int index);
  std::string PictureOf(const Worn& thing, double ratio, int width);

  marketplace::Shop m_shop;
  shell::ScrollRows m_shelf;
  std::vector<Worn> m_things;                             // on the shelf
  std::vector<const rules::outfit::Costume*> m_costumes;  // likewise
  std::vector<Change> m_changes;                          // in the basket
  rules::outfit::Bill m_bill;                             // for them, as it is shown
  int m_coloursOf = -1;                                   // a tile, or the skin
  std::string m_figureKey;

  QString m_category, m_title, m_skin, m_open;
  bool m_hasCostumes = false, m_isWardrobe = false, m_isDressing = true, m_isSaving = false, m_isSaved = false;
  int m_count = 0, m_filter = 0, m_order = int(SortMode::RELEASE_NEW);
  QImage m_figure, m_face;
  QStringList m_filters;
  QVariantMap m_colours, m_chosenTile, m_basket, m_notice;
};

}  // namespace marketplace
