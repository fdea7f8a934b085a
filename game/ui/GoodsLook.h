#pragma once

#include <string>

#include "engine/core/Name.h"

namespace protos {
enum AwardType : int;
class PlayerAward;
}  // namespace protos

namespace Game {

// How so much of a kind of goods is shown, on cards, in dialogs and in the shop.
struct GoodsLook {
    static GoodsLook Of(protos::AwardType kind, int amount);
    // A chest shows itself, not what is in it.
    static GoodsLook Of(const protos::PlayerAward& award);

    // Many coins or tickets lie in heaps.
    Engine::Name picture;
    // "5,000", "x3" or "30 min", in the player's language.
    std::string amount;
    // It isn't a piece but a time in which a power-up is free, and has a clock beside it.
    bool isTime = false;
};

}  // namespace Game
