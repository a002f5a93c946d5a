#include "friends/messages_service.h"

#include <algorithm>
#include <charconv>
#include <set>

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
  Send<Method>(&service, failure, request, Metadata::Session(), std::move(reply), net::ByHand("letter " + id));
}

}  // namespace

engine::Routine MessagesService::GetMessages(messaging::MessagesBox box, uint32_t page,
                                             Reply<messaging::GetMessagesResponse> reply) {
  auto request = Own<messaging::GetMessagesRequest>();
  request.set_box(box);
  request.set_status(messaging::MESSAGE_STATUS_ALL);
  request.set_page(page);
  const auto ask = [&](Reply<messaging::GetMessagesResponse> read) {
    Send<rpc::Messaging::GetMessages>(this, "Error Get Messages: ", request, Metadata::Session(), std::move(read));
  };
  std::optional<OnListBlockedResponse> muted;  // on its way at the same time
  Get<SocialBlockadeService>().ListBlocked({this, [&muted](const OnListBlockedResponse& answer) { muted = answer; }});
  const auto areMutedKnown = [&] { return muted.has_value(); };
  std::set<std::string> thrownAway;
  while (true) {
    auto answer = co_await engine::Answer<messaging::GetMessagesResponse>(ask);
    co_await engine::When(areMutedKnown);
    auto& letters = *answer.Data.mutable_messages();
    const auto unwanted = std::stable_partition(letters.begin(), letters.end(), [&](const auto& letter) {
      return std::ranges::find(muted->Data.blocked(), letter.from()) == muted->Data.blocked().end();
    });
    if (unwanted == letters.end()) co_return reply(answer);
    size_t waiting = 0;
    bool areGone = true;
    for (auto letter = unwanted; letter != letters.end(); ++letter) {
      areGone &= thrownAway.insert(letter->id()).second;
      ++waiting;
      DeleteMessage(letter->id(), {this, [&waiting, &areGone](const OnDeleteMessage& told) {
                                     areGone &= told.Ok;
                                     --waiting;
                                   }});
    }
    const auto areAllAnswered = [&] { return waiting == 0; };
    co_await engine::When(areAllAnswered);
    letters.erase(unwanted, letters.end());
    if (areGone) continue;  // others have moved up to this page
    if (!letters.empty()) co_return reply(answer);
    request.set_page(request.page() + 1);
  }
}

void MessagesService::SendMessage(const std::string& playerId, const std::string& body,
                                  Reply<messaging::SendMessageResponse> reply) {
  messaging::SendMessageRequest request;
  request.set_from(OwnId());
  request.set_to(playerId);
  request.set_body(body);
  Send<rpc::Messaging::SendMessage>(this, "Error Send Messages: ", request, Metadata::Session(), std::move(reply),
                                    net::ByHand("letter to " + playerId + ' ' + body));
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
