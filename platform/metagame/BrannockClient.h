#pragma once

#include <google/protobuf/message.h>

#include <chrono>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/async/MainThread.h"
#include "engine/async/Task.h"
#include "engine/core/Event.h"
#include "engine/core/Result.h"
#include "platform/metagame/Line.h"
#include "protocol/Messages.h"
#include "protocol/connection/Handshake.h"

namespace Brannock {

enum class BrannockClientState { Inited, Connecting, Connected, Disconnecting };
enum class BrannockNetWorkState { FailToConnect, Connected, Disconnected, Kicked };

// Speaks with the game server, over one connection at a time. It reports a loss and leaves it to others what
// becomes of that.
//
// It belongs to the main thread, and tells everything there, never inside the call that caused it. Every
// request ends exactly once. Those that are lost with their connection end before its loss is told.
class BrannockClient : public Engine::Handled {
public:
    explicit BrannockClient(LineMaker makeLine);
    // Requests under way end all the same.
    ~BrannockClient() override;
    BrannockClient(const BrannockClient&) = delete;
    BrannockClient& operator=(const BrannockClient&) = delete;

    BrannockClientState State() const { return state; }
    // Whether the server is to say something, be it that it's there.
    bool IsWaiting() const { return state == BrannockClientState::Connecting || !pending.empty(); }

    // A kick is followed by the disconnection. The reason is absent where the game itself hung up.
    Engine::Event<BrannockNetWorkState, const Engine::Exception&> NetWorkStateChangedEvent;

    // Only while there is no connection: std::logic_error otherwise.
    void Connect(const Address& server, const Handshake& handshake);
    void Disconnect();

    // What the server wants messages to be written in, once there is a connection.
    Protocol::Format Format() const { return format; }

    // The answer's message is filled before the end is told; failures are `MetagameServerError`s.
    using OnEnd = std::function<void(const Engine::Result<>&)>;
    // Makes sense of an answer, on the line's thread.
    using Reader = std::function<Engine::Result<>(std::string_view body, Protocol::Format format)>;
    // One whose answer takes longer than it may fails by itself, and the connection stays.
    void Request(Frame request, std::shared_ptr<google::protobuf::Message> answer, OnEnd onEnd,
                 std::chrono::milliseconds timeout = withoutTimeout);
    static constexpr std::chrono::milliseconds withoutTimeout{-1};
    void Request(Frame request, Reader read, OnEnd onEnd, std::chrono::milliseconds timeout);
    // Nobody hears whether it got there.
    void Notify(std::string route, std::string message);
    // Whoever waits for an answer won't hear of it.
    void ClearAllCallbacks();
    // For requests that nobody else numbers. Never has the highest bit.
    std::uint32_t NextId() { return lastId = (lastId + 1) & 0x7fffffff; }

    // How many milliseconds the way to the server and back takes.
    int Quality() const { return line ? line->Quality() : 0; }

    // Whatever the server pushes under this name goes to all who want it, in the order in which they came. It
    // says nothing twice, so what comes before anybody wants it waits for the first who does.
    Engine::Subscription OnRoute(std::string_view route,
                                 std::function<void(const std::string& message)> handler);
    void OffRoute(std::string_view route, Engine::Subscription subscription);
    void OffRoute(std::string_view route);
    void RemoveAllOnRouteEvents() { routes.clear(); }

private:
    struct Session;

    void Take(const Frame& frame, const Engine::Result<>& answer);
    void Push(const Frame& push);
    void PushUnheard();
    static Engine::Task<> Expire(std::shared_ptr<Session> session, std::uint32_t request,
                                 std::chrono::milliseconds timeout);
    void End(std::uint32_t id, const Engine::Result<>& result);
    // Ends what is under way, and tells that the connection is no more.
    void Leave(const Engine::Exception& reason);
    void HangUp();

    LineMaker makeLine;
    Engine::MainThread main;
    BrannockClientState state = BrannockClientState::Inited;
    Protocol::Format format = Protocol::Format::Binary;
    std::shared_ptr<Session> session;
    std::unique_ptr<Line> line;
    std::map<std::uint32_t, OnEnd> pending;
    std::map<std::string, Engine::Event<const std::string&>, std::less<>> routes;
    // Pushes that nobody has wanted yet, and the player whom they are for.
    std::deque<Frame> unheard;
    std::string player;
    std::uint32_t lastId = 0;
};

}  // namespace Brannock
