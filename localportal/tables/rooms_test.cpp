// Private rooms, which are entered with their name and password.
#include <gmock/gmock.h>

#include <filesystem>

#include "localportal/tables/tables_on_stage.h"
#include "quillongames/api/game/rooms/rooms.rpc.h"
#include "stage/complaints.h"

namespace localportal {
namespace {

namespace rooms = quillongames::api::game::rooms;
using engine::Status;

struct RoomsTest : TablesTest {};

TEST_F(RoomsTest, LetsNobodyIntoAPrivateRoomWithoutItsPassword) {
  Guest host(m_town), visitor(m_town);
  rooms::CreatePrivateRequest make;
  make.set_game_id("highest");
  make.set_name("Los lunes");
  make.set_password("secreto");
  const auto room = host.Call<rpc::Rooms::CreatePrivate>(make).Data.room();
  EXPECT_TRUE(room.private_());
  EXPECT_TRUE(room.password().empty());

  rooms::LoginRequest enter;
  enter.set_game_id("highest");
  enter.set_name("Los lunes");
  enter.set_password("adivina");
  const auto wrong = visitor.Call<rpc::Rooms::Login>(enter);
  enter.set_name("Los martes");
  EXPECT_EQ(visitor.Call<rpc::Rooms::Login>(enter).Error, wrong.Error);
  enter.set_name("Los lunes");
  enter.set_password("secreto");
  EXPECT_EQ(visitor.Call<rpc::Rooms::Login>(enter).Data.room().id(), room.id());

  Guest stranger(m_town);
  const auto foreign = Make(stranger, "highest:2-100");
  auto sneak = stranger.About<rooms::AppendGroupRequest>(foreign);
  sneak.set_room_id(room.id());
  EXPECT_EQ(stranger.Call<rpc::Rooms::AppendGroup>(sneak).Code, Status::NotFound) << "though they know its id";
  const auto table = Make(host, "highest:2-100");
  auto put = host.About<rooms::AppendGroupRequest>(table);
  put.set_room_id(room.id());
  EXPECT_TRUE(host.Call<rpc::Rooms::AppendGroup>(put).Ok);
  rooms::GroupsRequest look;
  look.set_room_id(room.id());
  EXPECT_THAT(visitor.Call<rpc::Rooms::Groups>(look).Data.groups(), testing::ElementsAre(table));
  Wake();
  const auto listed = [&](Guest& who) {
    return who.Call<rpc::Lobby::ListGroups>(Search({{"@room_id", room.id()}})).Data.groups_size();
  };
  EXPECT_EQ(listed(stranger), 0);
  EXPECT_EQ(listed(host), 1) << "the house opens none there";
}

// The portal may have died before it could tell that the room is there.
TEST_F(RoomsTest, AreGivenToTheirMakerOnceMore) {
  Guest host(m_town), other(m_town);
  const auto make = [](Guest& who, const std::string& password) {
    rooms::CreatePrivateRequest wish;
    wish.set_game_id("highest");
    wish.set_name("Los lunes");
    wish.set_password(password);
    return who.Call<rpc::Rooms::CreatePrivate>(wish);
  };
  const auto room = make(host, "secreto").Data.room().id();
  EXPECT_EQ(make(host, "secreto").Data.room().id(), room);
  EXPECT_EQ(make(host, "otro").Code, Status::AlreadyExists);
  EXPECT_EQ(make(other, "secreto").Code, Status::AlreadyExists);
}

// Whatever else was to be written with it: both are there, or neither.
TEST_F(RoomsTest, AreNeverShutToTheirMaker) {
  Guest host(m_town);
  auto& database = m_town.Portal().Get<Database>();
  rooms::CreatePrivateRequest room;
  room.set_game_id("highest");
  room.set_name("Los martes");
  room.set_password("secreto");
  EXPECT_TRUE(host.Call<rpc::Rooms::CreatePrivate>(room).Ok);
  room.set_name("Los lunes");
  auto table = host.About<group::CreateRequest>("mine");
  table.set_game_id("highest");
  table.mutable_options()->set_private_(true);
  for (int i = 0; i < 2; ++i) stage::Complaints::Expect("the portal has died");
  for (const std::string guests : {"room_guests", "table_guests"})
    database.Run("CREATE TRIGGER no_" + guests + " BEFORE INSERT ON " + guests +
                 " BEGIN SELECT RAISE(ABORT, 'the portal has died'); END");
  EXPECT_FALSE(host.Call<rpc::Rooms::CreatePrivate>(room).Ok);
  EXPECT_FALSE(host.Call<rpc::Grouping::Create>(table).Ok);
  for (const std::string guests : {"room_guests", "table_guests"}) database.Run("DROP TRIGGER no_" + guests);

  const auto made = host.Call<rpc::Rooms::CreatePrivate>(room).Data.room();
  EXPECT_TRUE(KnowsRoom(m_town.Portal(), made.id(), std::atoll(host.Id().c_str())));
  EXPECT_TRUE(host.Call<rpc::Grouping::Create>(table).Ok);
  EXPECT_TRUE(host.SitDown("mine").Ok);
}

// A portal of before, whose rooms were looked through one by one, or found only with their accents.
TEST_F(RoomsTest, AreFoundByTheirNamesAfterAnUpdate) {
  const auto folder = std::filesystem::temp_directory_path() / ("rooms-" + std::to_string(getpid()));
  m_town.Restart(folder);
  Guest host(m_town);
  auto make = [&](const std::string& name) {
    rooms::CreatePrivateRequest wish;
    wish.set_game_id("highest");
    wish.set_name(name);
    wish.set_password("secreto");
    return host.Call<rpc::Rooms::CreatePrivate>(wish);
  };
  ASSERT_TRUE(make("Los Ángeles").Ok);
  for (const char* before :
       {"ALTER TABLE private_rooms DROP COLUMN folded", "UPDATE private_rooms SET folded = 'los ángeles'"}) {
    auto& database = m_town.Portal().Get<Database>();
    database.Run("DROP INDEX rooms_by_name");
    database.Run(before);
    m_town.Restart(folder);
    Guest visitor(m_town);
    rooms::LoginRequest enter;
    enter.set_game_id("highest");
    enter.set_name("los angeles ");
    enter.set_password("secreto");
    EXPECT_EQ(visitor.Call<rpc::Rooms::Login>(enter).Data.room().name(), "Los Ángeles") << before;
  }
  EXPECT_EQ(make("LOS ÁNGELES").Code, Status::AlreadyExists);
  std::filesystem::remove_all(folder);
}

TEST_F(RoomsTest, LetsNobodyGuessAPassword) {
  Guest host(m_town), thief(m_town);
  rooms::CreatePrivateRequest make;
  make.set_game_id("highest");
  make.set_name("Los lunes");
  make.set_password("secreto");
  host.Call<rpc::Rooms::CreatePrivate>(make);
  rooms::LoginRequest enter;
  enter.set_game_id("highest");
  for (int i = 0; i < 10; ++i) {
    enter.set_name(i % 2 ? "Los lunes" : "Los martes");
    enter.set_password("guess " + std::to_string(i));
    EXPECT_FALSE(thief.Call<rpc::Rooms::Login>(enter).Ok);
  }
  enter.set_name("Los lunes");
  enter.set_password("secreto");
  EXPECT_EQ(thief.Call<rpc::Rooms::Login>(enter).Code, Status::PermissionDenied);
  EXPECT_TRUE(host.Call<rpc::Rooms::Login>(enter).Ok);
  m_town.Run(301);
  EXPECT_TRUE(thief.Call<rpc::Rooms::Login>(enter).Ok);
}

}  // namespace
}  // namespace localportal
