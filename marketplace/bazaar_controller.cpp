#include "marketplace/bazaar_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/hud/bar_looks.h"
#include "profile/user_session_data.h"
#include "shell/for_qml.h"
#include "shell/notices/notice_controllers.h"
#include "shell/notices/toast.h"
#include "shell/sound/music.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/table_sounds.h"
#include "telemetry/tracking/first_day.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace marketplace {

using shell::operator""_text;

namespace {

constexpr double TileRatio = 272.0 / 238, CategoryRatio = 282.0 / 250, RowRatio = 116.0 / 102;
constexpr int TilePixels = 560, RowPixels = 240, CostumePixels = 520;  // pixels, sharp on the finest screens
constexpr int64_t NewFor = 30 * 24 * 60 * 60;
constexpr double SecondsSaved = 1.5;
constexpr QRectF FaceOfFigure(0.152, 0.022, 0.696, 0.348);

// What the player chose last for each category; until the app ends or somebody else signs in.
struct ShelfHabits : engine::Service {
  ShelfHabits() {
    Get<net::SessionService>().OnOtherPlayer.Add(this, [this] { Of.clear(); });
  }
  struct Habit {
    std::string Filter;
    SortMode Order = SortMode::RELEASE_NEW;
  };
  std::map<std::string, Habit> Of;
};

void PlayShopSound(const char* sound) { engine::App::Current().Get<tables::GenericAudioManager>().Play(sound); }

std::string QmlColour(const std::string& colour) { return colour.empty() ? std::string() : '#' + colour; }
std::string KeyOfThing(const Thing& thing) { return "CATALOG_ITEM_" + std::to_string(thing.Id); }
// Three categories hold other things for boys.
std::string KeyOfCategory(const std::string& id) {
  const bool isBoy = engine::App::Current().Get<profile::UserSessionData>().Gender == profile::UserGender::Male;
  const bool differs = id == "COMPLEMENTS" || id == "GARMENT" || id == "PANTS_SKIRTS";
  return isBoy && differs ? id + "_BOY" : id;
}
std::string KeyOfCostume(const rules::outfit::Costume& costume) { return "COSTUME_" + costume.Id; }

std::string OrderFigure(const FigureOrder& order) { return engine::App::Current().Get<Figures>().Order(order); }

struct CategoryLook {
  int index = 0;
  std::string name, picture;
  bool isOpen = false;
  FIELDS(index, name, picture, isOpen)
};
// A thing or costume on the shelf.
struct TileLook {
  int index = 0;
  std::string name, picture, dot;
  bool isMine = false, isNew = false, isTried = false, hasCross = false;
  int64_t price = 0, before = 0;
  int percent = 0;
  FIELDS(index, name, picture, dot, isMine, isNew, isTried, hasCross, price, before, percent)
};
struct BasketLook {
  struct Row {
    Change::Kind what = Change::Kind::Buy;
    std::string name = {}, picture = {}, dot = {};  // the skin has no name
    int64_t price = 0, before = 0;
    int percent = 0;
    FIELDS(what, name, picture, dot, price, before, percent)
  };
  std::vector<Row> rows;
  bool hasNew = false;
  int64_t before = 0, total = 0;
  FIELDS(rows, hasNew, before, total)
};

template <class Look>
void AddPrice(Look& look, const rules::outfit::Bill::Line& line) {
  look.price = line.Price;
  look.before = line.Before;
  look.percent = line.Percent;
}

QImage FaceOf(const QImage& figure) {
  const auto part = [](double share, int side) { return int(share * side); };
  return figure.copy(part(FaceOfFigure.x(), figure.width()), part(FaceOfFigure.y(), figure.height()),
                     part(FaceOfFigure.width(), figure.width()), part(FaceOfFigure.height(), figure.height()));
}

// Sorted by what `key` says of each; equal ones stay as they are.
template <class Item, class Key>
void SortBy(std::vector<Item>& items, bool isDown, Key key) {
  std::stable_sort(items.begin(), items.end(),
                   [&](const Item& a, const Item& b) { return isDown ? key(b) < key(a) : key(a) < key(b); });
}
struct ShownName {
  QString Text;
  bool operator<(const ShownName& other) const { return QString::localeAwareCompare(Text, other.Text) < 0; }
};
ShownName NameBy(const std::string& key) { return {QString::fromStdString(shell::MobileLocalization::Get(key))}; }

}  // namespace

void BazaarController::Begin() {
  telemetry::TrackOnFirstDay(telemetry::TrackingEvents::bazaar_day0, "bazaar_day0");
  OnSelect("BTN_Category", [this](int index) { OpenCategory(index); });
  OnSelect("BTN_Tile", [this](int index) { TouchTile(index); });
  OnSelect("BTN_RemoveTile", [this](int index) { TakeOffTile(index); });
  OnSelect("BTN_Colour", [this](int index) { ChooseColour(index); });
  OnSelect("BTN_RemoveItem", [this](int index) {
    if (m_isSaving || index >= int(m_changes.size())) return;
    m_shop.Me().Undo(m_changes[size_t(index)]);
    PlayShopSound("click");
    Show();
  });
  OnSelect("BTN_Choice", [this](int index) {
    if (index == (m_open == u"filter" ? m_filter : m_order)) return;
    auto& habit = Get<ShelfHabits>().Of[Habit()];
    if (m_open == u"filter")
      habit.Filter = m_filters.value(index).toStdString();
    else
      habit.Order = SortMode(index);
    Open({});
    FillShelf(true);
  });
  On("BTN_SkinColor", [this] { ShowColoursOf(-1); });
  On("BTN_Back", [this] { Back(); });
  On("BTN_StepBack", [this] { Back(); });
  On("BTN_Beside", [this] { Open({}); });
  On("TGL_Wardrobe", [this] { OpenWardrobe(!m_isWardrobe); });
  On("TGL_Subcategory", [this] { Open(m_open == u"filter" ? QString() : QStringLiteral("filter")); });
  On("TGL_Sort", [this] { Open(m_open == u"order" ? QString() : QStringLiteral("order")); });
  On("BTN_ShoppingBasket", [this] { PressBasket(); });
  On("BTN_CloseAvatar", [this] { Open({}); });
  On("BTN_CloseInfo", [this] { CloseNotice(); });
  auto& figures = Get<Figures>();
  figures.OnDrawn.Add(this, [this](const std::string& key) {
    if (key == m_figureKey) ShowFigure();
  });
  AtEnd([] {
    Get<Figures>().Forget();
    Get<Saves>().Leave();
  });
  Get<core::UiBus>().On<portal::OnLanguageChanged>(this, [this](const auto&) {
    if (m_shop.IsOpen()) FillShelf(false);
  });
  ShowBar(true);
  Load();
}

const char* BazaarController::ReasonToStay() const {
  if (m_shop.IsInDoubt()) return "BAZAAR_LEAVE_SAVING"_text;
  return m_changes.empty() ? nullptr : "BAZAAR_LEAVE"_text;
}

tables::GameController::Farewell BazaarController::WordsToLeave() const {
  return {"BAZAAR_EXIT"_text, "BAZAAR_STAY"_text};
}

engine::Routine BazaarController::Load() {
  const bool isFirst = !m_shop.IsOpen();
  Set(m_isDressing, true);
  Set(m_isSaving, true);
  const auto isOpen = co_await engine::Ask(m_shop, &marketplace::Shop::Open);
  Set(m_isSaving, false);
  if (!isOpen) co_return TellLost();
  if (isFirst) {
    TellReady(portal::GameIds::Bazaar);
    ShowBar(true);
    Get<shell::Music>().Play(this, "music-wardrobe");
  } else {
    Get<portal::Purse>().Read();
  }
  if (isOpen.Data == Shop::Opened::WithTheSave) co_return TellSaved();
  m_category.clear();
  m_isWardrobe = false;
  m_open.clear();
  if (isOpen.Data == Shop::Opened::AtOtherPrices) {
    m_open = QStringLiteral("basket");
    shell::Toast("BAZAAR_OTHER_PRICES"_text, false);
  }
  FillShelf(true);
}

// Nothing can be bought without a line: however the player closes the notice, they are at home again.
void BazaarController::TellLost() {
  auto& navigation = Get<core::INavigationService>();
  if (navigation.SceneExists(core::SceneUtils::LostConnectionScene)) return;
  const shell::Callback<> home = {this, [this] {
                                    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
                                        "bazaar.init.error", telemetry::TriggerType::Automatic);
                                    GoToLobby();
                                  }};
  navigation.Open<shell::LostConnectionController>({.SuccessAction = home, .DeniedAction = home});
}

const Category* BazaarController::OpenedCategory() const {
  const auto& all = const_cast<BazaarController*>(this)->m_shop.Sells().Categories;
  const auto found =
      std::find_if(all.begin(), all.end(), [&](const Category& one) { return one.Id == m_category.toStdString(); });
  return found == all.end() ? nullptr : &*found;
}

void BazaarController::OpenCategory(int index) {
  const auto& all = m_shop.Sells().Categories;
  if (index < 0 || index >= int(all.size()) || !all[size_t(index)].IsOpen) return;
  m_category = QString::fromStdString(all[size_t(index)].Id);
  PlayShopSound("click");
  FillShelf(true);
}

void BazaarController::OpenWardrobe(bool isWardrobe) {
  if (!m_shop.IsOpen()) return;
  m_isWardrobe = isWardrobe;
  if (!isWardrobe) m_category.clear();
  PlayShopSound("click");
  FillShelf(true);
}

// One step: out of what lies open, out of the wardrobe, out of the category.
void BazaarController::Back() {
  if (!m_notice.isEmpty()) {
    CloseNotice();
  } else if (!m_open.isEmpty()) {
    Open({});
  } else {
    if (!std::exchange(m_isWardrobe, false)) m_category.clear();
    FillShelf(true);
  }
}

void BazaarController::Open(const QString& what) {
  if (m_open != what) PlayShopSound("click");
  m_open = what;
  Show();
}

// What lies on the shelf, in its order.
void BazaarController::FillShelf(bool isAnew) {
  const auto& me = m_shop.Me();
  const auto& sells = m_shop.Sells();
  const auto* category = m_isWardrobe ? nullptr : OpenedCategory();
  m_hasCostumes = category && category->HasCostumes;
  m_things.clear();
  m_costumes.clear();
  m_filters.clear();
  const auto habit = Get<ShelfHabits>().Of[Habit()];
  m_order = int(habit.Order);
  const bool isDown =
      habit.Order == SortMode::NAME_Z || habit.Order == SortMode::RELEASE_NEW || habit.Order == SortMode::PRICE_HIGH;
  const bool isByName = habit.Order <= SortMode::NAME_Z, isByPrice = habit.Order >= SortMode::PRICE_HIGH;
  const int64_t now = Shop::Now();
  if (m_hasCostumes) {
    for (const auto& costume : sells.Costumes) m_costumes.push_back(&costume);
    if (isByName) SortBy(m_costumes, isDown, [](const auto* one) { return NameBy(KeyOfCostume(*one)); });
    if (isByPrice) SortBy(m_costumes, isDown, [&](const auto* one) { return me.PriceOf(*one, now).Total; });
  } else if (m_isWardrobe || category) {
    std::vector<std::string> kinds;
    if (m_isWardrobe) {
      m_things = me.Wardrobe();
      for (const auto& each : sells.Categories)
        for (const auto& kind : each.Kinds)
          if (std::any_of(m_things.begin(), m_things.end(), [&](const Worn& one) { return one.What->Kind == kind; }))
            kinds.push_back(kind);
    } else {
      kinds = category->Kinds;
      for (const Thing* thing : sells.ForSale)
        if (std::find(kinds.begin(), kinds.end(), thing->Kind) != kinds.end()) m_things.push_back({thing, {}});
    }
    if (isByName)
      SortBy(m_things, isDown, [](const Worn& one) { return NameBy(KeyOfThing(*one.What)); });
    else if (isByPrice)
      SortBy(m_things, isDown, [&](const Worn& one) { return rules::outfit::Price({one}, {}, now).Total; });
    else
      SortBy(m_things, isDown, [&](const Worn& one) { return sells.Released.at(one.What->Id); });
    if (!habit.Filter.empty())  // its things come first, and in a category then kind after kind
      SortBy(m_things, false, [&](const Worn& one) {
        const auto place = std::find(kinds.begin(), kinds.end(), one.What->Kind) - kinds.begin();
        return one.What->Kind == habit.Filter ? -1 : m_isWardrobe ? 0 : place;
      });
    if (kinds.size() > 1) {
      m_filters.append(QString());
      for (const auto& kind : kinds) m_filters.append(QString::fromStdString(kind));
    }
  }
  m_filter = std::max(0, int(m_filters.indexOf(QString::fromStdString(habit.Filter))));
  const bool isOnShelf = m_isWardrobe || category;
  m_count = isOnShelf ? int(m_hasCostumes ? m_costumes.size() : m_things.size()) : 0;
  const int tiles = isOnShelf ? m_count : int(sells.Categories.size()), perColumn = m_hasCostumes ? 1 : 2;
  const auto bind = [this, tiles, perColumn](int column) {
    const int first = column * perColumn;
    QVariantMap cells{{QStringLiteral("upper"), Tile(first)}};
    if (perColumn > 1 && first + 1 < tiles) cells[QStringLiteral("lower")] = Tile(first + 1);
    return QVariant(cells);
  };
  const int columns = (tiles + perColumn - 1) / perColumn;
  isAnew ? m_shelf.SetRows(columns, bind) : m_shelf.UpdateRows(columns, bind);
  Show();
}

// Until the new one is drawn the old one is seen, pale.
void BazaarController::ShowFigure() {
  const QImage figure = Get<Figures>().Drawn(m_figureKey);
  if (!figure.isNull()) m_figure = figure;
  if (m_notice.value(QStringLiteral("isGood")).toBool()) m_face = FaceOf(m_figure);
  Set(m_isDressing, figure.isNull());
  Q_EMIT changed();
}

// All that follows from what I wear and have chosen.
void BazaarController::Show() {
  Get<core::UiBus>().Send(portal::OnBarTurnsViolet{m_isWardrobe});
  const auto& me = m_shop.Me();
  m_figureKey = Get<Figures>().Order({.Worn = me.Tried()});
  ShowFigure();
  m_skin = shell::ForQml(QmlColour(me.Skin()));
  m_title = m_isWardrobe           ? QStringLiteral("WARDROBE")
            : m_category.isEmpty() ? QStringLiteral("BAZAAR_TITLE")
                                   : shell::ForQml(KeyOfCategory(m_category.toStdString()));
  ShowBasket();
  if (m_open == u"basket" && m_changes.empty()) m_open.clear();
  if (m_open == u"colours") ShowColoursOf(m_coloursOf);
  m_shelf.UpdateRows();
  Q_EMIT changed();
}

void BazaarController::ShowBasket() {
  m_changes = m_shop.Me().Changes();
  m_bill = m_shop.Price();
  BasketLook basket{.rows = {}, .hasNew = !m_bill.Lines.empty(), .before = m_bill.Before, .total = m_bill.Total};
  size_t bought = 0;
  for (const Change& change : m_changes) {
    auto& row = basket.rows.emplace_back(BasketLook::Row{.what = change.What});
    if (change.What == Change::Kind::Skin) {
      row.dot = m_skin.toStdString();
    } else {
      row.name = KeyOfThing(*change.Thing.What);
      row.dot = QmlColour(change.Thing.Colour);
      if (m_open == u"basket") row.picture = PictureOf(change.Thing, RowRatio, RowPixels);
      if (change.What == Change::Kind::Buy) AddPrice(row, m_bill.Lines[bought++]);
    }
  }
  m_basket = shell::ForQml(basket);
}

std::string BazaarController::PictureOf(const Worn& thing, double ratio, int width) {
  const auto& sells = m_shop.Sells();
  return OrderFigure({.Worn = Figures::DollWith(sells, thing, m_shop.Me().Tried()),
                      .Part = sells.KindOf(*thing.What).Placing.PartFor(ratio),
                      .Shown = thing.What,
                      .Width = width});
}

QVariantMap BazaarController::Tile(int index) {
  if (m_hasCostumes) return CostumeTile(index);
  if (m_isWardrobe || OpenedCategory()) return ThingTile(index);
  return CategoryTile(index);
}

QVariantMap BazaarController::CategoryTile(int index) {
  const Category& category = m_shop.Sells().Categories[size_t(index)];
  CategoryLook tile{.index = index, .name = KeyOfCategory(category.Id), .picture = {}, .isOpen = category.IsOpen};
  if (category.IsOpen)
    tile.picture = OrderFigure({.Worn = Figures::WithBody(m_shop.Sells(), category.Example),
                                .Part = category.ExamplePlacing.PartFor(CategoryRatio),
                                .Width = TilePixels});
  return shell::ForQml(tile);
}

QVariantMap BazaarController::ThingTile(int index) {
  const Worn& thing = m_things[size_t(index)];
  const auto& me = m_shop.Me();
  const Worn shown = m_isWardrobe ? thing : Worn{thing.What, me.ColourOf(*thing.What)};
  const bool isTried = me.IsTried(shown), isMine = me.Owns(shown);
  const int64_t now = Shop::Now();
  TileLook tile{.index = index,
                .name = KeyOfThing(*shown.What),
                .picture = PictureOf(shown, TileRatio, TilePixels),
                .dot = QmlColour(shown.Colour),
                .isMine = isMine,
                .isNew = !isMine && now - m_shop.Sells().Released.at(shown.What->Id) < NewFor,
                .isTried = isTried,
                .hasCross = isTried && me.ComesOff(shown)};
  if (!isMine) AddPrice(tile, rules::outfit::Price({shown}, {}, now).Lines.front());
  return shell::ForQml(tile);
}

QVariantMap BazaarController::CostumeTile(int index) {
  const auto& costume = *m_costumes[size_t(index)];
  const auto& me = m_shop.Me();
  const auto bill = me.PriceOf(costume, Shop::Now());
  const bool isOffer = bill.Total < bill.Before && !bill.Costumes.empty() && costume.Offer.HoldsAt(Shop::Now());
  TileLook tile{.index = index,
                .name = KeyOfCostume(costume),
                .picture = OrderFigure({.Worn = me.TriedWith(costume), .Width = CostumePixels}),
                .dot = {},
                .isMine = me.Owns(costume),
                .isTried = me.IsTried(costume)};
  AddPrice(tile, {bill.Before, bill.Total, isOffer ? costume.Offer.Percent : 0});
  return shell::ForQml(tile);
}

void BazaarController::TouchTile(int index) {
  auto& me = m_shop.Me();
  if (m_isSaving || index < 0 || index >= m_count) return;
  PlayShopSound("click");
  if (m_hasCostumes) {
    const auto& costume = *m_costumes[size_t(index)];
    me.IsTried(costume) ? me.TakeOff(costume) : me.Choose(costume);
  } else {
    const Worn& thing = m_things[size_t(index)];
    const Worn shown = m_isWardrobe ? thing : Worn{thing.What, me.ColourOf(*thing.What)};
    const bool isTried = me.IsTried(shown);
    if (!isTried) me.Choose(*shown.What, shown.Colour);
    if (isTried && m_isWardrobe) me.TakeOff(shown.What->Kind);
    if (!m_isWardrobe) ShowColoursOf(index);
  }
  Show();
}

void BazaarController::TakeOffTile(int index) {
  if (m_isSaving || index < 0 || index >= int(m_things.size())) return;
  m_shop.Me().TakeOff(m_things[size_t(index)].What->Kind);
  PlayShopSound("click");
  m_open.clear();
  Show();
}

// A thing that comes in one colour only has nothing to choose from.
void BazaarController::ShowColoursOf(int index) {
  const auto& sells = m_shop.Sells();
  const auto& me = m_shop.Me();
  const Thing* thing = index < 0 ? nullptr : m_things[size_t(index)].What;
  const auto& colours = thing && !thing->IsSkin ? sells.KindOf(*thing).Colours : sells.SkinColours();
  if (colours.size() < 2 || (thing && !thing->TakesColour())) {
    m_open.clear();
    return;
  }
  const std::string now = thing ? me.ColourOf(*thing) : me.Skin();
  QStringList shown;
  for (const auto& colour : colours) shown.append(shell::ForQml(QmlColour(colour)));
  m_coloursOf = index;
  m_colours = {{QStringLiteral("of"), index},
               {QStringLiteral("colours"), shown},
               {QStringLiteral("chosen"), int(shown.indexOf(shell::ForQml(QmlColour(now))))}};
  if (thing) m_chosenTile = Tile(index);
  m_open = QStringLiteral("colours");
  Q_EMIT changed();
}

void BazaarController::ChooseColour(int index) {
  const std::string colour =
      m_colours.value(QStringLiteral("colours")).toStringList().value(index).mid(1).toStdString();
  if (m_isSaving || m_open != u"colours" || colour.empty()) return;
  const Thing* thing = m_coloursOf < 0 ? nullptr : m_things[size_t(m_coloursOf)].What;
  PlayShopSound("click");
  if (!thing || thing->IsSkin)
    m_shop.Me().ChooseSkin(colour);
  else
    m_shop.Me().ChooseColour(thing->Kind, colour);
  Show();
}

void BazaarController::PressBasket() {
  if (m_isSaving || m_changes.empty()) return;
  if (m_open != u"basket") return Open(QStringLiteral("basket"));
  Afford(m_bill.Total, [this] { Save(); });
}

engine::Routine BazaarController::Save() {
  if (std::exchange(m_isSaving, true)) co_return;
  Q_EMIT changed();
  const int64_t price = m_bill.Total;
  const auto saved = co_await engine::Ask(m_shop, &marketplace::Shop::Save, m_bill);
  Set(m_isSaving, false);
  if (saved) co_return TellSaved();
  if (Shop::IsTooDear(saved.Error)) {  // chips were spent elsewhere
    co_await engine::Ask(&portal::Purse::Read);
    if (Get<profile::UserSessionData>().Chips < price) co_return Afford(price, [this] { Save(); });
  }
  PlayShopSound("error");
  Set(m_notice, QVariantMap{{QStringLiteral("isGood"), false}});
}

void BazaarController::TellSaved() {
  if (m_shop.Paid() > 0) Get<core::UiBus>().Send(portal::OnChipsFlyOff{});
  PlayShopSound(m_shop.Paid() > 0 ? "chips" : "collect");
  PlayShopSound("fanfare");
  m_notice = {{QStringLiteral("isGood"), true}};
  m_category.clear();
  m_isWardrobe = false;
  m_open.clear();
  FillShelf(true);
}

engine::Routine BazaarController::CloseNotice() {
  const bool isGood = m_notice.value(QStringLiteral("isGood")).toBool();
  Set(m_notice, QVariantMap());
  if (!isGood) co_return (void) Load();
  Set(m_isSaved, true);
  co_await engine::Seconds(SecondsSaved);
  Set(m_isSaved, false);
}

}  // namespace marketplace
