#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Result.h"

namespace Brannock {

// What the game and its server tell each other over their connection.
enum class FrameKind : std::uint8_t {
    // From the game.
    Handshake = 1,  // the first of all; its body is a `Handshake`
    Request,        // the name is the route, the body its message
    // A request that must get there although connections break. When no answer came, it comes again over the
    // next one, under the same identifier, which no other of the player's requests has: the server carries it
    // out once, and gives the same answer again.
    QueuedRequest,
    // From the server.
    Welcome,  // to the handshake: requests may come, and all messages are JSON if the name is "json"
    Refusal,  // to the handshake, in place of a welcome: the name says why, the body more. Then it hangs up
    Answer,   // to a request: under its identifier, with the answering message
    Error,    // in place of an answer: the body is a `protos::Error`
    Push,     // of its own accord: the name is the hook, the body its message
    Kick,     // the player has to go; then it hangs up
    // From the game when it has heard nothing for a while. The server sends it back at once.
    Heartbeat,
    // From the game: a request that nobody answers.
    Notice,
};

struct Frame {
    FrameKind kind = FrameKind::Heartbeat;
    // Of a request, and of its answer.
    std::uint32_t id = 0;
    std::string name;
    std::string body;

    friend bool operator==(const Frame&, const Frame&) = default;
};

// On the wire a frame is: the size of all that follows (4 bytes, the highest first), its kind (1), its
// identifier (4), the length of its name (1), the name, and the body.
//
// Throws std::length_error for a name of more than 255 bytes.
std::string ToBytes(const Frame& frame);

// How long a frame may be. Whoever sends more is no peer of ours.
constexpr std::size_t longestFromGame = 256 << 10;
constexpr std::size_t longestFromServer = 4 << 20;

// Finds the frames in what arrives, however it was cut on the way.
class FrameReader {
public:
    explicit FrameReader(std::size_t longest) : longest(longest) {}

    // From now on frames may be so long.
    void Accept(std::size_t most) { longest = most; }
    void Add(std::string_view bytes);
    // A part of the next frame is there, and the rest still to come.
    bool HasBegunNext() const { return arrived.size() > used; }

    // The next frame; none until more has arrived. Fails for what can't be a frame: where the next one begins
    // is then unknown for good, so that all that is left is to hang up.
    Engine::Result<std::optional<Frame>> Next();

private:
    std::size_t longest;
    std::string arrived;
    std::size_t used = 0;
};

}  // namespace Brannock
