#include "engine/bundles.h"

#include <gmock/gmock.h>
#include <QtCore/QLibraryInfo>
#include <QtCore/QProcess>

#include "engine/bundle_index.h"
#include "engine/files.h"
#include "engine/packed.h"
#include "engine/sound.h"
#include "stage/stage.h"

using engine::Bundle;
using engine::Bundles;
using engine::Result;
using engine::Sound;
using engine::Status;
using testing::ElementsAre;
using namespace stage::literals;

namespace {

QByteArray Picture() {
  QImage image(8, 8, QImage::Format_RGB32);
  image.fill(Qt::red);
  QByteArray bytes;
  QBuffer buffer(&bytes);
  image.save(&buffer, "PNG");
  return bytes;
}

// A silent clip of so many seconds.
QByteArray Clip(double seconds) {
  const uint32_t rate = 8000, size = uint32_t(rate * seconds);
  QByteArray wav;
  QDataStream out(&wav, QIODevice::WriteOnly);
  out.setByteOrder(QDataStream::LittleEndian);
  out.writeRawData("RIFF", 4);
  out << uint32_t(36 + size);
  out.writeRawData("WAVEfmt ", 8);
  out << uint32_t(16) << uint16_t(1) << uint16_t(1) << rate << rate << uint16_t(1) << uint16_t(8);
  out.writeRawData("data", 4);
  out << size;
  return wav + QByteArray(size, char(128));
}

struct BundlesTest : stage::Story {
  engine::Files& Files() { return stage.Get<engine::Files>(); }
  Bundles& All() { return stage.Get<Bundles>(); }

  // Packs files as the build does, into it.rcc of the data folder.
  void Pack(const std::map<std::string, QByteArray>& files) {
    std::string list = "<RCC><qresource>";
    for (const auto& [path, bytes] : files) {
      ASSERT_TRUE(Files().Write("source/" + path, bytes.toStdString()));
      list += "<file>" + path + "</file>";
    }
    ASSERT_TRUE(Files().Write("source/it.qrc", list + "</qresource></RCC>"));
    const auto folder = QString::fromStdString(stage.Device().DataFolder.string());
    const auto rcc = QLibraryInfo::path(QLibraryInfo::LibraryExecutablesPath) + QStringLiteral("/rcc");
    ASSERT_EQ(QProcess::execute(rcc, {QStringLiteral("--binary"), folder + QStringLiteral("/source/it.qrc"),
                                      QStringLiteral("-o"), folder + QStringLiteral("/it.rcc")}),
              0);
  }
};

}  // namespace

TEST_F(BundlesTest, GiveTheirFilesWhileSomebodyHoldsThem) {
  Pack({{"tiles/bingo.png", Picture()}, {"rules.json", "{\"cards\": 4}"}, {"click.wav", Clip(1)}});
  Bundle first = All().Open("bingo.mobile", "it.rcc").Data;
  ASSERT_TRUE(first.IsOpen());
  EXPECT_THAT(first.List(), testing::UnorderedElementsAre("tiles/bingo.png", "rules.json", "click.wav"));
  EXPECT_EQ(first.Read("rules.json").Data, "{\"cards\": 4}");
  EXPECT_EQ(first.Read("../it.rcc").Code, Status::NotFound);
  const QString picture = QString::fromStdString(first.Url("tiles/bingo.png"));
  EXPECT_EQ(QImage(picture.mid(3)).size(), QSize(8, 8)) << picture.toStdString();

  struct : engine::Owner {
  } you;
  Bundle second;
  All().Load("bingo.mobile", "it.rcc", {&you, [&](const Result<Bundle>& answer) { second = answer.Data; }});
  stage.Settle();
  first.Close();
  EXPECT_TRUE(All().IsOpen("bingo.mobile"));
  second.Close();
  EXPECT_FALSE(All().IsOpen("bingo.mobile"));
  EXPECT_TRUE(QImage(picture.mid(3)).isNull());
}

TEST_F(BundlesTest, NeverHoldCode) {
  for (const auto& [path, bytes] : std::map<std::string, QByteArray>{{"Screen.qml", "import QtQuick\nItem {}"},
                                                                     {"a.js", "1"},
                                                                     {"libx.so",
                                                                      "\x7F"
                                                                      "ELF"},
                                                                     {"qmldir", "module x"},
                                                                     {"picture.png",
                                                                      "\x7F"
                                                                      "ELF"}}) {
    Pack({{path, bytes}, {"good.png", Picture()}});
    EXPECT_EQ(All().Open("evil", "it.rcc").Code, Status::DataLoss) << path;
    EXPECT_FALSE(QFile::exists(QStringLiteral(":/bundles/1/good.png")));
  }
}

TEST_F(BundlesTest, AFewBytesDoNotBecomeGigabytes) {
  Pack({{"zeros.txt", QByteArray(65 << 20, '0')}});
  ASSERT_LT(std::filesystem::file_size(stage.Device().DataFolder / "it.rcc"), 1 << 20);
  EXPECT_EQ(All().Open("bomb", "it.rcc").Code, Status::DataLoss);
}

TEST_F(BundlesTest, ADamagedContainerIsRefusedHoweverItIsDamaged) {
  Pack({{"a/b/c.json", "{}"}, {"a/d.json", "[]"}, {"e.png", Picture()}});
  const std::string good = Files().Read("it.rcc").Data;
  ASSERT_TRUE(engine::ReadBundleIndex(good));
  for (size_t length = 0; length < good.size(); length += 3)
    EXPECT_FALSE(engine::ReadBundleIndex(good.substr(0, length))) << length;
  std::minstd_rand dice(7);
  for (int round = 0; round < 20'000; ++round) {  // the sanitizers watch
    std::string bad = good;
    for (int i = 0; i < 3; ++i) bad[dice() % bad.size()] = char(dice());
    engine::ReadBundleIndex(bad);
  }
  ASSERT_TRUE(Files().Write("it.rcc", good.substr(0, good.size() / 2)));
  EXPECT_EQ(All().Open("half", "it.rcc").Code, Status::DataLoss);
  EXPECT_EQ(All().Open("none", "none.rcc").Code, Status::NotFound);
  EXPECT_EQ(All().Open("out", "../it.rcc").Code, Status::PermissionDenied);
}

TEST_F(BundlesTest, SoundsPlayForAsLongAsTheClipAndNoMoreThanThereAreVoices) {
  Pack({{"second.wav", Clip(1)}});
  const Bundle bundle = All().Open("sounds", "it.rcc").Data;
  const std::string clip = bundle.Url("second.wav");
  auto& sound = stage.Get<Sound>();
  const auto once = sound.Play(clip);
  const auto loop = sound.Play(clip, {.Volume = 0.5, .Loop = true});
  stage.Run(0.9_s);
  EXPECT_TRUE(once.IsPlaying());
  stage.Run(0.2_s);
  EXPECT_FALSE(once.IsPlaying());
  EXPECT_TRUE(loop.IsPlaying());
  loop.Stop();
  EXPECT_THAT(sound.Playing(), testing::IsEmpty());
  EXPECT_THAT(sound.Played(), ElementsAre(clip, clip));

  for (int i = 0; i < Sound::MostVoices; ++i) EXPECT_TRUE(sound.Play(clip).IsPlaying());
  EXPECT_FALSE(sound.Play(clip).IsPlaying());
  stage.Run(1.1_s);
  EXPECT_TRUE(sound.Play(clip).IsPlaying());
  EXPECT_FALSE(sound.Play("no/such.wav").IsPlaying());
}

STORY(Packed, AMissingFileIsAnAnswerNotAFault) {
  EXPECT_FALSE(engine::Packed::Has("no/such.json"));
  EXPECT_EQ(engine::Packed::Read("no/such.json").Code, Status::NotFound);
  std::vector<Status> heard;
  struct : engine::Owner {
  } you;
  engine::Packed::Load("no/such.json", {&you, [&](const Result<std::string>& text) { heard.push_back(text.Code); }});
  EXPECT_TRUE(heard.empty());
  stage.Settle();
  EXPECT_THAT(heard, ElementsAre(Status::NotFound));
}
