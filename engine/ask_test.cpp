#include "engine/ask.h"

#include "stage/stage.h"

namespace {

struct Library : engine::Service {
  engine::Routine Find(std::string title, int shelf, engine::Reply<std::string> reply) {
    co_await engine::NextFrame();
    reply.Succeed(title + " from shelf " + std::to_string(shelf));
  }
  void Close(const engine::Reply<engine::Nothing>& reply) { reply.Fail(engine::Status::Unavailable, "somebody reads"); }
};

struct Guest : engine::Owner {
  engine::Routine Visit(Library* other) {
    Book = co_await engine::Ask(&Library::Find, "Don Quijote", 3);
    OtherBook = co_await engine::Ask(*other, &Library::Find, "La Celestina", 4);
    Closed = co_await engine::Ask(*other, &Library::Close);
  }
  engine::Result<std::string> Book, OtherBook;
  engine::Result<engine::Nothing> Closed;
};

}  // namespace

STORY(Ask, AwaitsTheAnswerOfAServiceOrAnyOtherObject) {
  Guest guest;
  Library other;
  const auto visit = guest.Visit(&other);
  stage.RunUntil([&] { return visit.IsDone(); });
  EXPECT_EQ(guest.Book.Data, "Don Quijote from shelf 3");
  EXPECT_EQ(guest.OtherBook.Data, "La Celestina from shelf 4");
  EXPECT_EQ(guest.Closed.Code, engine::Status::Unavailable);
}
