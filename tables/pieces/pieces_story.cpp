// Cards that lie, fly and are dragged on a table.
#include <gmock/gmock.h>

#include <QtQml/QQmlContext>

#include "stage/stage.h"
#include "tables/pieces/pieces.h"

using namespace stage::literals;
using namespace tables;

namespace {

enum Pile { Deck, Discards, Hand = 10, Board = 20 };

std::string PictureOf(uint32_t face) {
  if (!face) return {};
  static constexpr std::array suits = {"heart", "diamond", "club", "spade"};
  static constexpr std::array ranks = {"A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"};
  return std::string(ranks[(face - 1) % 13]) + "-" + suits[(face - 1) / 13];
}

// Lays pieces on a green cloth.
QQuickItem* Lay(stage::Stage& stage, const char* pieces) {
  const auto opening = stage.Scenes().Load("ProbeScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  QQmlComponent component(&stage.Scenes().Qml());
  component.setData(
      "import QtQuick\nimport shell\nimport tables\nItem { width: 1920; height: 1080\n"
      "Rectangle { anchors.fill: parent; color: \"#1C8A66\" }\n" +
          QByteArray(pieces) + "}",
      QUrl(QStringLiteral("qrc:/rooms/tables/Cards.qml")));
  auto* item = qobject_cast<QQuickItem*>(component.create());
  if (!item) throw std::runtime_error(component.errorString().toStdString());
  item->setParent(opening.Loaded());
  item->setParentItem(opening.Loaded());
  stage.Run(0.1_s);
  return item;
}

struct CardsOnCloth : stage::Story {
  void SetUp() override {
    stage.Scenes().Qml().rootContext()->setContextProperty(QStringLiteral("cards"), &Lying);
    Lay(stage, "DrawPile { x: 796; y: 356; cardWidth: 148; count: 23 }  PieceLayer { pieces: cards }");
  }
  void Show(const std::vector<Spot>& spots, bool isStill = false) {
    Last = spots;
    Lying.Show(spots, Deck, isStill, [this](const Spot& spot) -> Look {
      const std::string picture = PictureOf(spot.Face);
      if (spot.Pile == Hand)
        return {.Picture = picture,
                .At = Fan().At(spot.Index, spot.Of, Raised.contains(spot.Face)),
                .IsLit = Raised.contains(spot.Face),
                .IsTouchable = true,
                .Ribbon = spot.Index < 3 ? "blue" : ""};
      if (spot.Pile == Discards) return {.Picture = picture, .At = Heap{.X = 1048, .Y = 461}.At(spot.Index)};
      if (spot.Pile == Board) return {.Picture = picture, .At = Row{.X = 400, .Y = 400}.At(spot.Index, spot.Of)};
      return {.At = Stock{.X = 870, .Y = 461}.At(0), .IsGone = true};
    });
  }
  QPointF At(uint32_t face) { return stage.Find("PIECE_" + PictureOf(face))->mapToScene({20, 20}); }

  Pieces Lying;
  std::set<uint32_t> Raised;
  std::vector<Spot> Last;
};

}  // namespace

// A rival takes the pile, then lays a card that was seen in it.
TEST(Pieces, ComeFromWhereTheyLay) {
  constexpr int rival = Hand + 1;
  Pieces cards;
  const auto show = [&cards](const std::vector<Spot>& spots) {
    cards.Show(spots, Deck, false, [](const Spot&) { return Look(); });
  };
  const auto piles = [&cards] {
    std::vector<std::pair<int, int>> piles;
    for (const auto& spot : cards.Spots()) piles.emplace_back(spot.Pile, spot.Comes);
    return piles;
  };
  using Piles = std::vector<std::pair<int, int>>;
  show({{0, Deck, 0, 1}, {0, rival, 0, 1}, {5, Discards, 0, 2}, {9, Discards, 1, 2}});
  show({{0, Deck, 0, 1}, {0, rival, 0, 3, Discards}, {0, rival, 1, 3, Discards}, {0, rival, 2, 3, Discards}});
  EXPECT_EQ(piles(), (Piles{{Deck, -1}, {rival, -1}, {rival, 0}, {rival, 1}}));
  show({{0, Deck, 0, 1}, {0, rival, 0, 2}, {0, rival, 1, 2}, {9, Board, 0, 1, rival}});
  EXPECT_EQ(piles(), (Piles{{Deck, -1}, {rival, -1}, {rival, -1}, {Board, 0}}));
}

TEST_F(CardsOnCloth, FlyAndStayTheSameItem) {
  std::vector<Spot> spots;
  for (int i = 0; i < 8; ++i) spots.push_back({uint32_t(i * 5 + 1), Hand, i, 8});
  for (int i = 0; i < 4; ++i) spots.push_back({uint32_t(i + 22), Board, i, 4});
  for (int i = 0; i < 5; ++i) spots.push_back({uint32_t(i * 2 + 40), Discards, i, 5});
  Show(spots, true);
  stage.Run(0.1_s);
  stage.Shot("lie");
  auto* card = stage.Find("PIECE_" + PictureOf(36));

  // The player throws a card: it is the same item that flies.
  spots[7] = {36, Discards, 5, 6};
  for (int i = 0; i < 7; ++i) spots[size_t(i)].Of = 7;
  const QPointF before = At(36);
  Show(spots);
  stage.Run(0.13_s);
  EXPECT_EQ(stage.Find("PIECE_" + PictureOf(36)), card);
  EXPECT_NE(At(36), before);
  stage.Shot("fly");
  stage.Run(0.5_s);
  EXPECT_NEAR(card->x() + card->width() / 2, 1048, 12);
}

TEST_F(CardsOnCloth, AreChosenAndDragged) {
  std::vector<Spot> spots;
  for (int i = 0; i < 8; ++i) spots.push_back({uint32_t(i * 5 + 1), Hand, i, 8});
  std::vector<std::string> heard;
  Lying.Touched = [&](int item) {
    Raised.insert(Lying.Spots()[size_t(item)].Face);
    Show(Last);
  };
  Lying.Dropped = [&](int item, QPointF at) {
    heard.push_back(PictureOf(Lying.Spots()[size_t(item)].Face) + (at.y() < 700 ? " on the table" : " in the hand"));
  };
  Show(spots, true);
  stage.Click("PIECE_" + PictureOf(6));
  stage.Click("PIECE_" + PictureOf(16));
  stage.Run(0.5_s);
  EXPECT_EQ(Raised.size(), 2u);
  stage.Shot("chosen");
  stage.Drag("PIECE_" + PictureOf(6), {960, 400});
  EXPECT_THAT(heard, testing::ElementsAre(PictureOf(6) + " on the table"));
  stage.Run(0.5_s);
  stage.Shot("home");
  stage.Drag("PIECE_" + PictureOf(26), {960, 400});  // the others stay where they are
  EXPECT_EQ(stage.Find("PIECE_" + PictureOf(6))->property("pullY").toDouble(), 0);
}

// A rising card doesn't take the touch of the one beside it.
TEST_F(CardsOnCloth, AreChosenQuickly) {
  std::vector<Spot> spots;
  for (int i = 0; i < 13; ++i) spots.push_back({uint32_t(i + 1), Hand, i, 13});
  Lying.Touched = [&](int item) {
    Raised.insert(Lying.Spots()[size_t(item)].Face);
    Show(Last);
  };
  Show(spots, true);
  const auto touch = [&](uint32_t face) {
    const QPointF at = stage.Find("PIECE_" + PictureOf(face))->mapToScene({14, 150});
    for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
      QMouseEvent event(type, at, at, Qt::LeftButton, type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton,
                        Qt::NoModifier);
      QCoreApplication::sendEvent(&stage.Scenes().Window(), &event);
    }
    stage.Run(0.05_s);
  };
  for (const uint32_t face : {4u, 5u, 6u}) touch(face);
  EXPECT_THAT(Raised, testing::ElementsAre(4, 5, 6));
}

// What games against the house share: a hand of five, its prize, what pays, the stake and bets.
STORY(CasinoPieces, ShowAHandItsPrizeAndTheStake) {
  auto* table = Lay(stage, R"(
    property var cards: ["", "", "", "", ""]
    property var held: []
    property string prize
    property int stake: 500
    FiveCards {
        x: 960; y: 300
        cards: parent.cards
        held: parent.held
        prized: parent.prize ? [0, 2, 3] : null
        prize: parent.prize
        sum: parent.prize && "+1,000"
        heldText: "Hold"
        touchable: true
        apart: 50
    }
    PayRows {
        x: 30; y: 560; width: 800
        prizes: [
            { name: "Five of a kind", cards: ["9-spade", "9-heart", "9-diamond", "9-club", "joker"], times: "× 200", sum: "100,000" },
            { name: "Three of a kind", cards: ["7-spade", "7-heart", "7-diamond"], times: "× 2", sum: "1,000", lit: true }
        ]
    }
    StakeStepper { x: 900; y: 600; title: "Bet"; text: parent.stake; hasLess: false }
    StakeStepper { x: 900; y: 780; what: "Hands"; title: "Hands"; text: "3"; picture: "card-back"; valueWidth: 150 }
    ChipBet { x: 1600; y: 640; lying: ({ chips: parent.stake * 7 }) }
    Repeater {
        model: ["red", "blue", "green", "violet"]
        PrizeScroll { required property string modelData; required property int index; hue: modelData; text: "Full house"; prize: "+3,500"; width: 300; x: 1400; y: 30 + 130 * index }
    }
)");
  std::vector<std::string> heard;
  struct : engine::Owner {
  } listener;
  for (const char* name : {"CARD_2", "BTN_Less", "BTN_More", "BTN_MoreHands"})
    stage.Scenes()
        .Named("ProbeScene")
        ->Listen(&listener, name, engine::Gesture::Kind::Press,
                 [&heard, name](const auto&) { heard.emplace_back(name); });
  table->setProperty("cards", QStringList{"K-heart", "7-club", "K-club", "joker", "golden"});
  stage.Run(1_s);
  for (const char* name : {"CARD_2", "BTN_Less", "BTN_More", "BTN_MoreHands"}) stage.Click(name);
  EXPECT_THAT(heard, testing::ElementsAre("CARD_2", "BTN_More", "BTN_MoreHands"));
  table->setProperty("held", QVariantList{0, 2, 3});
  stage.Run(0.5_s);
  stage.Shot("held");
  table->setProperty("prize", "Three of a kind");
  stage.Run(0.5_s);
  stage.Shot("won");
}

// A column of many players has no room for a seat's bubble.
STORY(Neighbours, ShowWhatTheyFeel) {
  Lay(stage, R"(
    Neighbours {
        x: 20; y: 138; height: 8 * rowHeight
        seats: [
            { id: "1", name: "Carmen", points: 1200, position: 1, tint: "#8F6BE0", feels: "laugh" },
            { id: "2", name: "Somebody with a long name", points: 500, position: 2, tint: "#E2A23C", won: 3600, feels: "party" },
            { id: "3", name: "João", points: 80, position: 3, tint: "#57B98B" }
        ]
    }
)");
  stage.Run(1_s);
  stage.Shot("feel");
}
