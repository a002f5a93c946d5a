// What the messages themselves tell: typed records, a sign-in's data, and what of it may be logged.
#include <gmock/gmock.h>

#include "net/any.h"
#include "net/groups.h"
#include "net/login_event.h"
#include "net/request_log.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/login/registration.pb.h"
#include "quillongames/api/profile/profile.pb.h"
#include "quillongames/api/session/session.pb.h"

using google::protobuf::Any;
using quillongames::api::login::LoginResponse;
using quillongames::api::payment::PricePoints;
using testing::HasSubstr;
using testing::Not;

namespace {

template <class Message>
Any Pack(const Message& message) {
  Any any;
  any.PackFrom(message);
  return any;
}

}  // namespace

TEST(Records, AreKnownByTheirFullNameInAnyLetterCase) {
  namespace group = quillongames::api::game::group;
  group::LeftEvent left;
  left.set_group_id("table");
  Any any = Pack(left);
  EXPECT_FALSE(net::ConvertFromAny<group::JoinedEvent>(any));
  for (auto& letter : *any.mutable_type_url()) letter = char(std::toupper(static_cast<unsigned char>(letter)));
  ASSERT_TRUE(net::ConvertFromAny<group::LeftEvent>(any));
  EXPECT_TRUE(net::IsEventOfGroup(any, "table"));
  EXPECT_FALSE(net::IsEventOfGroup(any, "Table"));
  EXPECT_TRUE(net::IsEventOfGroup(Pack(LoginResponse()), "table"));

  any.set_type_url("no slash");
  EXPECT_FALSE(net::ConvertFromAny<group::LeftEvent>(any));
}

TEST(Records, OfASignInAreTakenInTheirOrderAndTheUnreadableSkipped) {
  LoginResponse answer;
  answer.set_token("hush");
  for (const auto& ids : {std::vector{"a", "b"}, std::vector{"c"}}) {
    PricePoints points;
    for (const auto* id : ids) points.add_price_points()->set_product_id(id);
    *answer.add_data() = Pack(points);
  }
  Any damaged = Pack(PricePoints());
  damaged.set_value("\xff\xff");
  *answer.add_data() = damaged;

  const auto event = net::ReadLogin(answer, "hush");
  std::string ids;
  for (const auto& point : event.PricePoints) ids += point.product_id();
  EXPECT_EQ(ids, "abc");
  EXPECT_EQ(event.Username, "");
  EXPECT_FALSE(event.Wallet);
  EXPECT_THAT(core::ToLog(event), Not(HasSubstr("hush")));
}

TEST(Records, AreLoggedWithoutWhatOpensAnAccount) {
  using net::RequestLog;
  quillongames::api::login::RegisterRequest request;
  request.set_user_name("marta");
  request.set_password("hush");
  request.set_email("hush@example.org");
  request.mutable_device()->set_id("hush");
  request.mutable_device()->set_model("phone");
  const std::string text = RequestLog::Describe(request);
  EXPECT_THAT(text, HasSubstr("user_name: \"marta\""));
  EXPECT_THAT(text, HasSubstr("model: \"phone\""));
  EXPECT_THAT(text, Not(HasSubstr("hush")));

  quillongames::api::session::StartRequest start;
  (*start.mutable_attributes())["deviceID"] = "hush";
  (*start.mutable_attributes())["adID"] = "hush";
  (*start.mutable_attributes())["os"] = "Debian";
  EXPECT_THAT(RequestLog::Describe(start), AllOf(HasSubstr("Debian"), Not(HasSubstr("hush"))));

  quillongames::api::login::ConvertGuestRequest convert;
  convert.set_old_username("hush");  // half a device's id
  EXPECT_THAT(RequestLog::Describe(convert), Not(HasSubstr("hush")));

  quillongames::api::login::LoginRequest login;
  login.mutable_login_device()->set_id("hush");
  LoginResponse outer;
  *outer.add_data() = Pack(login);  // also inside of another record
  EXPECT_THAT(RequestLog::Describe(outer), AllOf(HasSubstr("login_device"), Not(HasSubstr("hush"))));
}
