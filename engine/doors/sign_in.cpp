#include "engine/doors/sign_in.h"

#include <QtCore/QByteArray>
#include <nlohmann/json.hpp>

namespace engine {
namespace {
const Provides<FacebookDoor, PlayFacebook> facebook;
const Provides<GoogleDoor, PlayGoogle> google;
const Provides<AppleDoor, PlayApple> apple;
}  // namespace

PlayFacebook::PlayFacebook() { Be({"10200000000000001", "Robin Vale", "robin@example.com", "facebook-token"}); }
PlayGoogle::PlayGoogle() {
  // A record of the person, between a head and a signature.
  const auto claims = QByteArray(R"({"sub":"110000000000000000001","name":"Robin Vale"})")
                          .toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals);
  Be({"110000000000000000001", "Robin Vale", "robin@example.com", "e30." + claims.toStdString() + ".signed"});
}
PlayApple::PlayApple() {
  Be({"000001.apple.0001", "Robin Vale", "robin@example.com", "apple-token"});
  Support(false);
}

void PlayFacebook::Ask(const std::string& query, Reply<std::string> reply) {
  Record("Ask " + query);
  if (GraphAnswer.Ok || !GraphAnswer.Error.empty()) return reply(GraphAnswer);
  const Identity& person = m_current ? *m_current : m_person;
  // They live on the local portal, too.
  const auto friendOf = [](const char* id, const char* name) {
    return nlohmann::ordered_json{{"id", id}, {"name", name}, {"picture", {{"data", {{"is_silhouette", true}}}}}};
  };
  reply.Succeed(nlohmann::ordered_json{
      {"name", person.Name},
      {"email", person.Email},
      {"friends",
       {{"data", {friendOf("10200000000000077", "Marco Esposito"), friendOf("10200000000000092", "Amélie Le Goff")}}}},
      {"id", person.UserId}}
                    .dump());
}

void PlayApple::CheckCredential(const std::string& userId, Reply<std::string> reply) {
  Record("CheckCredential " + userId);
  reply.Succeed(CredentialState);
}

}  // namespace engine
