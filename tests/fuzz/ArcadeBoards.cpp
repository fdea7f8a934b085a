#include <cmath>
#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "engine/core/Journal.h"
#include "game/events/arcade/ArcadeBoard.h"

// Whatever can be read as the arcade's board lies on the table, can be written and reads back the same.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using Game::ArcadeBoard;
    Engine::Journal::Instance().SetEcho(false);
    const auto board = ArcadeBoard::Read({reinterpret_cast<const char*>(data), size});
    if (!board) return 0;
    for (const Game::PlacedCoin& coin : board->board) {
        const bool isThere =
            std::isfinite(coin.Position().Length()) && IsKnown(coin.coinType) && coin.amount > 0;
        if (!isThere) std::abort();
    }
    const std::string text = board->Write();
    const auto again = ArcadeBoard::Read(text);
    if (!again || again->Write() != text) std::abort();
    return 0;
}
