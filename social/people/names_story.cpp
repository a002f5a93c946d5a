#include "social/people/names.h"
#include "stage/stage.h"

// As an invitation tells of them. Portals write their own rooms' names as they like.
STORY(RoomNames, AreTranslatedUnlessAPlayerGaveThem) {
  struct Case {
    std::string Name, IsPrivate, Shown;
  };
  for (const auto& [name, isPrivate, shown] :
       {Case{"friends", "", "Copacabana"}, Case{"Friends", "", "Friends"}, Case{"friends", "True", "friends"},
        Case{"Friends", "False", "Copacabana"}}) {
    friends::presence::InvitedToPlayEvent event;
    (*event.mutable_meta())["RoomName"] = name;
    if (!isPrivate.empty()) (*event.mutable_meta())["RoomPrivate"] = isPrivate;
    const auto invitation = friends::ReadInvitation(event);
    EXPECT_EQ(social::NameOfRoom(invitation.GroupId, invitation.RoomName, invitation.RoomPrivate), shown) << isPrivate;
  }
}
