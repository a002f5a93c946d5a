#pragma once
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "quillongames/api/messaging/messaging.pb.h"

namespace friends {

namespace messaging = quillongames::api::messaging;

using OnGetMessages = engine::Result<messaging::GetMessagesResponse>;
using OnSendMessage = engine::Result<messaging::SendMessageResponse>;
using OnCountUnreadMessages = engine::Result<messaging::CountUnreadMessagesResponse>;
using OnDeleteMessage = engine::Result<messaging::DeleteMessageResponse>;
using OnChangeMessageReadStatus = engine::Result<messaging::ChangeMessageReadStatusResponse>;

// The player's letters.
class MessagesService : public engine::Service {
 public:
  ~MessagesService() override { EndLife(); }

  // Twenty a page, the newest first; pages count from 1. What muted players wrote is left out, and thrown away for
  // good.
  engine::Routine GetMessages(messaging::MessagesBox box, uint32_t page,
                              engine::Reply<messaging::GetMessagesResponse> reply);
  void SendMessage(const std::string& playerId, const std::string& body,
                   engine::Reply<messaging::SendMessageResponse> reply);
  void CountUnreadMessages(engine::Reply<messaging::CountUnreadMessagesResponse> reply);

  // By the letter's id. One that no letter can have is refused here.
  void DeleteMessage(const std::string& id, engine::Reply<messaging::DeleteMessageResponse> reply = {});
  void ChangeMessageReadStatus(const std::string& id, bool isRead,
                               engine::Reply<messaging::ChangeMessageReadStatusResponse> reply = {});
};

}  // namespace friends
