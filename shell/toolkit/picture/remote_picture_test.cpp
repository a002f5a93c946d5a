#include "shell/toolkit/picture/remote_picture.h"

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <QtCore/QBuffer>

#include "liveops/live_ops_service.h"
#include "localportal/http.h"
#include "stage/stage.h"

using namespace stage::literals;

namespace {

std::string Png(int size) {
  QByteArray bytes;
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::WriteOnly);
  QImage image(size, size, QImage::Format_RGB32);
  image.fill(Qt::red);
  image.save(&buffer, "PNG");
  return bytes.toStdString();
}

struct RemotePicture : stage::Story {
  RemotePicture() {
    Web.Serve("/small.png", Png(20));
    Web.Serve("/large.png", Png(40));
    Web.Serve("/dot.png", Png(8));
  }
  void Load(const std::string& path) { Picture.SetAddress(QString::fromStdString(Web.Address() + path)); }
  int Width() { return Picture.property("image").value<QImage>().width(); }

  localportal::Http& Web = stage.Portal().Get<localportal::Http>();
  shell::RemotePicture Picture;
};

}  // namespace

TEST_F(RemotePicture, DropsWhatCameTooLateAndTakesADotForNone) {
  Web.Delay("/small.png", 1);
  Load("/small.png");
  Load("/large.png");
  stage.Run(2_s);
  EXPECT_EQ(Width(), 40);
  Load("/dot.png");
  stage.Run(1_s);
  EXPECT_EQ(Width(), 0);
}

TEST_F(RemotePicture, IsThereAtOnceIfAPopupsContentHasBroughtIt) {
  liveops::api::Liveops content;
  google::protobuf::TextFormat::ParseFromString(
      "ops { key: 'OnLogin' value { operations { show_popup { background { url: '" + Web.Address() +
          "/large.png' } } } } }",
      &content);
  stage.Get<liveops::LiveOpsService>().SetLiveops({content});
  stage.Run(1_s);
  Load("/large.png");
  EXPECT_EQ(Width(), 40);
  stage.Run(1_s);
  EXPECT_EQ(Web.RequestsOf("/large.png").size(), 1u);
}

TEST_F(RemotePicture, TriesAgainAfterAPause) {
  Web.Fail("/small.png", 503, 2);
  Picture.setProperty("retries", 2);
  Load("/small.png");
  stage.Run(5_s);
  EXPECT_EQ(Width(), 0);
  stage.Run(2_s);
  EXPECT_EQ(Width(), 20);
}

TEST_F(RemotePicture, KeepsNoMoreThanItsPlaceNeeds) {
  Picture.setProperty("shownSize", 10);
  Load("/large.png");
  stage.Run(1_s);
  EXPECT_EQ(Width(), 20) << "sharp where a unit has two pixels";
  Picture.setProperty("shownSize", 30);
  Load("/small.png");
  stage.Run(1_s);
  EXPECT_EQ(Width(), 20) << "nothing is made larger";
}
