// Live-ops: content with each sign-in and on request, and the chips that players claim.
#include "quillongames/api/liveops/liveops.rpc.h"

#include <QtCore/QFile>

#include "localportal/accounts/once.h"
#include "localportal/http.h"
#include "localportal/liveops/content.h"

namespace localportal {
namespace {

using namespace quillongames::api::liveops;
using engine::Status;

// The decision point that a request names by the one message that it has set.
std::string NameOf(const DecisionPoint& point) {
  std::vector<const google::protobuf::FieldDescriptor*> fields;
  point.GetReflection()->ListFields(point, &fields);
  return fields.empty() ? std::string() : fields.front()->message_type()->name();
}

Answer<CallbackResponse> Claim(Bonuses& bonuses, const Account& who, const CallbackRequest& request) {
  for (const auto& action : request.actions()) {
    GiveEconomicResources grant;
    if (!action.UnpackTo(&grant)) continue;
    if (const auto refusal = bonuses.Claim(who, grant)) return *refusal;
  }
  return CallbackResponse();
}

const Serves liveOps([](Portal& portal) {
  portal.Get<Accounts>().AtSignIn([&portal](const Account& who, Accounts::SignInData& data) {
    for (const auto& record : portal.Get<LiveOpsContent>().For(who)) data.Add(record);
  });
  OnSignedIn<rpc::LiveOps::Refresh>(portal, [&portal](const Account& who, const RefreshRequest& request) {
    RefreshResponse response;
    *response.mutable_liveops() = portal.Get<LiveOpsContent>().For(who, NameOf(request.decision_point()));
    return response;
  });
  OnChips<rpc::LiveOps::Callback>(portal, [&bonuses = portal.Get<Bonuses>()](const Account& who, const auto& request) {
    return Claim(bonuses, who, request);
  });

  // The app's own pictures, for tiles and popups, and its fonts, for pages.
  portal.Get<Http>().On("/art/", [](const HttpRequest& request) -> HttpAnswer {
    QFile picture(QStringLiteral(":") + QString::fromStdString(request.Path));
    if (!picture.open(QIODevice::ReadOnly)) return {.Status = 404};
    return {.Body = picture.readAll().toStdString(), .Type = request.Path.ends_with(".ttf") ? "font/ttf" : "image/png"};
  });
});

}  // namespace
}  // namespace localportal
