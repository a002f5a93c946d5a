#include "portal/faces/avatars_manager.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/doors/analytics.h"
#include "engine/web.h"
#include "net/session_service.h"
#include "portal/rewards/countdown_texts.h"
#include "shell/portal_events.h"

namespace portal {
namespace {

using shell::AvatarDisplay;

constexpr int LeastPixels = 8;  // servers send such a dot in place of a picture that is gone

const engine::Provides<shell::IAvatarsManager, AvatarsManager> provides;

const char* NameOf(AvatarDisplay display) {
  switch (display) {
    case AvatarDisplay::MAXI:
      return "maxi";
    case AvatarDisplay::CABECERA:
      return "cabecera";
    case AvatarDisplay::NORMAL:
      return "normal";
    case AvatarDisplay::ROOMS:
      return "cu-md";
    default:
      return "sd";  // larger ones are not worth their way
  }
}

}  // namespace

std::string AvatarsManager::FormatAvatarUrl(std::string avatarUrl, AvatarDisplay display) {
  const std::string size = NameOf(display);
  Replace(avatarUrl, "=sd", "=" + size);
  Replace(avatarUrl, "/sd/", "/" + size + "/");
  Replace(avatarUrl, "{0}", size);
  return avatarUrl;
}

AvatarsManager::AvatarsManager() {
  Get<core::UiBus>().On<shell::OnSessionFinished>(this, [this](const auto&) { Forget(); });
}

void AvatarsManager::LoadAvatar(const std::string& userId, const std::string& avatarUrl, AvatarDisplay display,
                                engine::Reply<QImage> reply) {
  const std::string address = FormatAvatarUrl(avatarUrl, display);
  if (userId.empty() || !engine::Web::IsAddress(address))
    return reply.Fail(engine::Status::NotFound, "There is no face at \"" + avatarUrl + '"');
  const auto known = std::find_if(m_faces.begin(), m_faces.end(),
                                  [&](const Face& face) { return face.Address == address && face.UserId == userId; });
  if (known != m_faces.end()) {
    m_faces.splice(m_faces.begin(), m_faces, known);
    if (!known->Picture.isNull()) return reply.Succeed(known->Picture);
    known->Waiting.push_back(std::move(reply));
    return;
  }
  auto& failures = m_failures[userId];
  if (engine::Loop::Current().RealTime() - failures.Last >= SecondsUntilNextAttempt) failures.Count = 0;
  if (failures.Count >= MAX_DOWNLOAD_ATTEMPTS) return reply.Fail(failures.Why, "It was asked for often enough");
  m_faces.push_front({userId, address, {}, {std::move(reply)}});
  Get<engine::Web>().GetPicture(address, {this, [this, address, session = m_session](const auto& answer) {
                                            if (session == m_session) Arrived(address, answer);
                                          }});
}

void AvatarsManager::Arrived(const std::string& address, const engine::Result<QImage>& answer) {
  const auto face = std::find_if(m_faces.begin(), m_faces.end(),
                                 [&](const Face& one) { return one.Address == address && one.Picture.isNull(); });
  if (face == m_faces.end()) return;
  const auto waiting = std::exchange(face->Waiting, {});
  const bool isFace = answer && std::min(answer.Data.width(), answer.Data.height()) > LeastPixels;
  const auto why = answer ? engine::Status::NotFound : answer.Code;
  if (isFace) {
    face->Picture = answer.Data;
    m_failures.erase(face->UserId);
    while (m_faces.size() > MAX_CACHED_AVATARS && !m_faces.back().Picture.isNull()) m_faces.pop_back();
  } else {
    auto& failures = m_failures[face->UserId];
    ++failures.Count;
    failures.Last = engine::Loop::Current().RealTime();
    failures.Why = why;
    qWarning("[AvatarsManager] There is no picture at %s: %s", address.c_str(), answer.Error.c_str());
    if (answer || answer.Code == engine::Status::DataLoss)  // something has come
      Get<engine::EngineAnalytics>().CustomEvent("image-red-question-mark",
                                                 {{"UserID", Get<net::SessionService>().UserId()}, {"URL", address}});
    m_faces.erase(face);
  }
  for (const auto& reply : waiting) isFace ? reply.Succeed(answer.Data) : reply.Fail(why, "There is no picture");
}

void AvatarsManager::Forget() {
  ++m_session;
  m_faces.clear();  // whoever waits is told that it was cancelled
  m_failures.clear();
}

}  // namespace portal
