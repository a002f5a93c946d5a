#include "friends/messages_service.h"

#include <algorithm>
#include <charconv>

#include "friends/own_request.h"
#include "friends/social_blockade_service.h"
#include "net/send.h"
#include "quillongames/api/messaging/messaging.rpc.h"

namespace friends {

using engine::Reply, engine::Status;
using net::Metadata, net::Send;

namespace {

template <class Method>
void ChangeLetter(MessagesService& service, const char* failure, typename Method::Request request,
                  const std::string& id, Reply<typename Method::Response> reply) {
  int32_t number = 0;
  const auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), number);
  if (error != std::errc() || end != id.data() + id.size())
    return reply.Fail(Status::InvalidArgument, "No letter has the id " + id);
  request.set_message_id(number);
  Send<Method>(&service, failure, request, Metadata::Session(), std::move(reply));
}

}  // namespace

void MessagesService::GetMessages(messaging::MessagesBox box, uint32_t page,
                                  Reply<messaging::GetMessagesResponse> reply) {
  struct Page {
    std::optional<OnGetMessages> Letters;
    std::optional<OnListBlockedResponse> Muted;
  };
  const auto read = std::make_shared<Page>();
  const auto finish = [this, read, reply] {
    if (!read->Letters || !read->Muted) return;
    const auto& muted = read->Muted->Data.blocked();
    auto& letters = *read->Letters->Data.mutable_messages();
    const auto unwanted = std::stable_partition(letters.begin(), letters.end(), [&](const auto& letter) {
      return std::ranges::find(muted, letter.from()) == muted.end();
    });
    for (auto letter = unwanted; letter != letters.end(); ++letter) DeleteMessage(letter->id());
    letters.erase(unwanted, letters.end());
    reply(*read->Letters);
  };
  auto request = Own<messaging::GetMessagesRequest>();
  request.set_box(box);
  request.set_status(messaging::MESSAGE_STATUS_ALL);
  request.set_page(page);
  Send<rpc::Messaging::GetMessages>(this, "Error Get Messages: ", request, Metadata::Session(),
                                    {this, [read, finish](const OnGetMessages& answer) {
                                       read->Letters = answer;
                                       finish();
                                     }});
  Get<SocialBlockadeService>().ListBlocked({this, [read, finish](const OnListBlockedResponse& answer) {
                                              read->Muted = answer;
                                              finish();
                                            }});
}

void MessagesService::SendMessage(const std::string& playerId, const std::string& body,
                                  Reply<messaging::SendMessageResponse> reply) {
  messaging::SendMessageRequest request;
  request.set_from(OwnId());
  request.set_to(playerId);
  request.set_body(body);
  Send<rpc::Messaging::SendMessage>(this, "Error Send Messages: ", request, Metadata::Session(), std::move(reply));
}

void MessagesService::CountUnreadMessages(Reply<messaging::CountUnreadMessagesResponse> reply) {
  Send<rpc::Messaging::CountUnreadMessages>(
      this, "Error Count Unread Messages: ", Own<messaging::CountUnreadMessagesRequest>(), Metadata::Session(),
      std::move(reply));
}

void MessagesService::DeleteMessage(const std::string& id, Reply<messaging::DeleteMessageResponse> reply) {
  ChangeLetter<rpc::Messaging::DeleteMessage>(
      *this, "Error DeleteMessageAsync: ", Own<messaging::DeleteMessageRequest>(), id, std::move(reply));
}

void MessagesService::ChangeMessageReadStatus(const std::string& id, bool isRead,
                                              Reply<messaging::ChangeMessageReadStatusResponse> reply) {
  auto request = Own<messaging::ChangeMessageReadStatusRequest>();
  request.set_read(isRead);
  ChangeLetter<rpc::Messaging::ChangeMessageReadStatus>(*this, "Error ChangeMessageReadStatusAsync: ", request, id,
                                                        std::move(reply));
}

}  // namespace friends
