#pragma once
#include <memory>
#include <set>

#include "quillongames/api/game/group/chat/chat_g.pb.h"
#include "tables/chat/chat_feed.h"

namespace tables {

// The talk at the current table, which travels on the table's own stream.
class TableFeed : public ChatFeed {
 public:
  TableFeed();
  ~TableFeed() override { EndLife(); }

  void Send(const std::string& text, const std::string& to, engine::Reply<engine::Nothing> reply) override;

 private:
  void Take(const quillongames::api::game::group::chat::Message& message);

  int m_sent = 0;
};

// Tells a table's chat who sits there, who comes and who goes.
class TableNews : public engine::Piece {
 public:
  explicit TableNews(std::shared_ptr<ChatFeed> feed);
  ~TableNews() { EndLife(); }

 private:
  void ListPartners();

  const std::shared_ptr<ChatFeed> m_feed;
  std::set<std::string> m_here;  // whose arrival has been told, or needs not be
};

}  // namespace tables
