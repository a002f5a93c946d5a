#include "marketplace/bazaar_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "portal/events.h"
#include "portal/hud/bar_looks.h"
#include "profile/user_session_data.h"
#include "shell/notices/notice_controllers.h"
#include "shell/notices/toast.h"
#include "shell/sound/music.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/table_sounds.h"
#include "tables/service/balance.h"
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

// What the player chose last for each category; until the app ends.
struct ShelfHabits : engine::Service {
  struct Habit {
    std::string Filter;
    SortMode Order = SortMode::RELEASE_NEW;
  };
  std::map<std::string, Habit> Of;
};

void PlayShopSound(const char* sound) { engine::App::Current().Get<tables::GenericAudioManager>().Play(sound); }

QString QmlColour(const std::string& colour) {
  return colour.empty() ? QString() : u'#' + QString::fromStdString(colour);
}
std::string KeyOfThing(const Thing& thing) { return "CATALOG_ITEM_" + std::to_string(thing.Id); }
// Three categories hold other things for boys.
QString KeyOfCategory(const std::string& id) {
  const bool isBoy = engine::App::Current().Get<profile::UserSessionData>().Gender == profile::UserGender::Male;
  const bool differs = id == "COMPLEMENTS" || id == "GARMENT" || id == "PANTS_SKIRTS";
  return QString::fromStdString(isBoy && differs ? id + "_BOY" : id);
}
std::string KeyOfCostume(const rules::outfit::Costume& costume) { return "COSTUME_" + costume.Id; }

QString OrderFigure(const FigureOrder& order) {
  return QString::fromStdString(engine::App::Current().Get<Figures>().Order(order));
}

void AddPrice(QVariantMap& tile, const rules::outfit::Bill::Line& line) {
  tile[QStringLiteral("price")] = qlonglong(line.Price);
  tile[QStringLiteral("before")] = qlonglong(line.Before);
  tile[QStringLiteral("percent")] = line.Percent;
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
    if (!engine::App::IsRunning()) return;
    engine::App::Current().Get<Figures>().Forget();
    engine::App::Current().Get<Saves>().Leave();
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
  const auto isOpen = co_await engine::Answer<marketplace::Shop::Opened>(
      [this](engine::Reply<marketplace::Shop::Opened> reply) { m_shop.Open(std::move(reply)); });
  Set(m_isSaving, false);
  if (!isOpen) co_return TellLost();
  if (isFirst) {
    TellReady(portal::GameIds::Bazaar);
    ShowBar(true);
    Get<shell::Music>().Play(this, "music-wardrobe");
  } else {
    tables::ReadBalance();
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
  m_skin = QmlColour(me.Skin());
  m_title = m_isWardrobe           ? QStringLiteral("WARDROBE")
            : m_category.isEmpty() ? QStringLiteral("BAZAAR_TITLE")
                                   : KeyOfCategory(m_category.toStdString());
  ShowBasket();
  if (m_open == u"basket" && m_changes.empty()) m_open.clear();
  if (m_open == u"colours") ShowColoursOf(m_coloursOf);
  m_shelf.UpdateRows();
  Q_EMIT changed();
}

void BazaarController::ShowBasket() {
  m_changes = m_shop.Me().Changes();
  m_bill = m_shop.Price();
  QVariantList rows;
  size_t bought = 0;
  for (const Change& change : m_changes) {
    QVariantMap row{{QStringLiteral("what"), int(change.What)}};
    if (change.What == Change::Kind::Skin) {
      row[QStringLiteral("dot")] = m_skin;
    } else {
      row[QStringLiteral("name")] = QString::fromStdString(KeyOfThing(*change.Thing.What));
      row[QStringLiteral("dot")] = QmlColour(change.Thing.Colour);
      if (m_open == u"basket") row[QStringLiteral("picture")] = PictureOf(change.Thing, RowRatio, RowPixels);
      if (change.What == Change::Kind::Buy) AddPrice(row, m_bill.Lines[bought++]);
    }
    rows.append(row);
  }
  m_basket = {{QStringLiteral("rows"), rows},
              {QStringLiteral("hasNew"), bought > 0},
              {QStringLiteral("before"), qlonglong(m_bill.Before)},
              {QStringLiteral("total"), qlonglong(m_bill.Total)}};
}

QString BazaarController::PictureOf(const Worn& thing, double ratio, int width) {
  const auto& sells = m_shop.Sells();
  return OrderFigure({.Worn = Figures::DollWith(sells, thing, m_shop.Me().Tried()),
                      .Part = sells.KindOf(*thing.What).Placing.PartFor(ratio),
                      .Shown = thing.What,
                      .Width = width});
}

QVariantMap BazaarController::Tile(int index) {
  QVariantMap tile;
  if (m_hasCostumes)
    tile = CostumeTile(*m_costumes[size_t(index)]);
  else if (m_isWardrobe || OpenedCategory())
    tile = ThingTile(m_things[size_t(index)]);
  else
    tile = CategoryTile(m_shop.Sells().Categories[size_t(index)]);
  tile[QStringLiteral("index")] = index;
  return tile;
}

QVariantMap BazaarController::CategoryTile(const Category& category) {
  QVariantMap tile{{QStringLiteral("name"), KeyOfCategory(category.Id)}, {QStringLiteral("isOpen"), category.IsOpen}};
  if (category.IsOpen)
    tile[QStringLiteral("picture")] = OrderFigure({.Worn = Figures::WithBody(m_shop.Sells(), category.Example),
                                                   .Part = category.ExamplePlacing.PartFor(CategoryRatio),
                                                   .Width = TilePixels});
  return tile;
}

QVariantMap BazaarController::ThingTile(const Worn& thing) {
  const auto& me = m_shop.Me();
  const Worn shown = m_isWardrobe ? thing : Worn{thing.What, me.ColourOf(*thing.What)};
  const bool isTried = me.IsTried(shown), isMine = me.Owns(shown);
  const int64_t now = Shop::Now();
  QVariantMap tile{{QStringLiteral("name"), QString::fromStdString(KeyOfThing(*shown.What))},
                   {QStringLiteral("picture"), PictureOf(shown, TileRatio, TilePixels)},
                   {QStringLiteral("dot"), QmlColour(shown.Colour)},
                   {QStringLiteral("isMine"), isMine},
                   {QStringLiteral("isNew"), !isMine && now - m_shop.Sells().Released.at(shown.What->Id) < NewFor},
                   {QStringLiteral("isTried"), isTried},
                   {QStringLiteral("hasCross"), isTried && me.ComesOff(shown)}};
  if (!isMine) AddPrice(tile, rules::outfit::Price({shown}, {}, now).Lines.front());
  return tile;
}

QVariantMap BazaarController::CostumeTile(const rules::outfit::Costume& costume) {
  const auto& me = m_shop.Me();
  const auto bill = me.PriceOf(costume, Shop::Now());
  const bool isOffer = bill.Total < bill.Before && !bill.Costumes.empty() && costume.Offer.HoldsAt(Shop::Now());
  QVariantMap tile{{QStringLiteral("name"), QString::fromStdString(KeyOfCostume(costume))},
                   {QStringLiteral("picture"), OrderFigure({.Worn = me.TriedWith(costume), .Width = CostumePixels})},
                   {QStringLiteral("isMine"), me.Owns(costume)},
                   {QStringLiteral("isTried"), me.IsTried(costume)}};
  AddPrice(tile, {bill.Before, bill.Total, isOffer ? costume.Offer.Percent : 0});
  return tile;
}

void BazaarController::TouchTile(int index) {
  auto& me = m_shop.Me();
  if (m_isSaving || index < 0 || index >= m_count) return;
  PlayShopSound("click");
  if (m_hasCostumes) {
    const auto& costume = *m_costumes[size_t(index)];
    if (!me.IsTried(costume))
      me.Choose(costume);
    else if (!m_changes.empty())
      me.UndoAll();
    else
      for (const Worn& piece : costume.Pieces) me.TakeOff(piece.What->Kind);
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
  for (const auto& colour : colours) shown.append(QmlColour(colour));
  m_coloursOf = index;
  m_colours = {{QStringLiteral("of"), index},
               {QStringLiteral("colours"), shown},
               {QStringLiteral("chosen"), int(shown.indexOf(QmlColour(now)))}};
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
  const auto saved = co_await engine::Answer<engine::Nothing>(
      [this](engine::Reply<engine::Nothing> reply) { m_shop.Save(m_bill, std::move(reply)); });
  Set(m_isSaving, false);
  if (saved) co_return TellSaved();
  if (Shop::IsTooDear(saved.Error)) {  // chips were spent elsewhere
    co_await engine::Answer<engine::Nothing>(
        [](engine::Reply<engine::Nothing> reply) { tables::ReadBalance(std::move(reply)); });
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
