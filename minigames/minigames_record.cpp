#include "minigames/poker_controller.h"
#include "minigames/slot_state.h"
#include "tables/service/plays.h"

namespace minigames {
namespace {

const tables::Plays<MiniPoker> playsPoker("minipoker");
const tables::Plays<MiniSlot> playsSlot("minislot");

}  // namespace
}  // namespace minigames
