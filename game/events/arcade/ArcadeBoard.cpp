#include "game/events/arcade/ArcadeBoard.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"

namespace Game {

namespace {

bool CanLieThere(const PlacedCoin& coin) {
    // What flies off a high pile is still there; what is farther off never was.
    const Engine::Vec3 at = coin.Position();
    const bool isOnTable = std::abs(at.x) <= 3 && at.y >= -0.5f && at.y <= 1.5f && at.z >= -3 && at.z <= 1.4f;
    const Engine::Quaternion turn = coin.Rotation();
    const float length = turn.x * turn.x + turn.y * turn.y + turn.z * turn.z + turn.w * turn.w;
    return isOnTable && length > 0.9f && length < 1.1f && IsKnown(coin.coinType) && coin.amount > 0;
}

}  // namespace

std::string ArcadeBoard::Write() const { return Engine::DataWriter().Write(*this).dump(); }

std::optional<ArcadeBoard> ArcadeBoard::Read(const std::string& text) {
    if (text.empty()) return std::nullopt;
    try {
        const Engine::Json json = Engine::ParseJson(text);
        if (json.is_null() || !json.contains("board")) return std::nullopt;
        ArcadeBoard read = Engine::ReadAs<ArcadeBoard>(json);
        if (std::ranges::all_of(read.board, CanLieThere)) return read;
        Engine::LogError("The arcade's board has pieces outside the table");
    } catch (const std::exception& error) {
        Engine::LogError(std::string("The arcade's board can't be read: ") + error.what());
    }
    return std::nullopt;
}

}  // namespace Game
