/*
 * Keeps a connection to a game server and brings its answers to the requests that wait for them.
 * Frames come in on the line's thread, which decodes answers, and are posted to the main thread,
 * where `Take` changes the state, ends requests and passes pushes on. Both threads share a
 * `Session`; once its `client` is null, reports still on their way do nothing. A request is
 * entered in `pending` and in the session's `answers` before it is sent, and an answer, an error,
 * a timeout or the loss of the connection ends it. Pushes without a handler wait in `unheard`.
 */
#include "platform/metagame/BrannockClient.h"

#include <google/protobuf/util/json_util.h>

#include <mutex>
#include <stdexcept>
#include <utility>

#include "engine/async/ThreadPool.h"
#include "engine/async/Waits.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "platform/metagame/BrannockLog.h"
#include "platform/metagame/MetagameErrors.h"
#include "protocol/Messages.h"
#include "protocol/error.pb.h"

namespace Brannock {
namespace {

using Engine::Exception;
using Engine::Result;
using Vuderaz::Platform::MetagameConnectionError;
using Vuderaz::Platform::MetagameServerError;

// Leaves room for the route.
constexpr std::size_t longestRoute = 255, longestMessage = longestFromGame - 512;

// Failures found on this side have the same type as those the server sends, so that callers can
// treat both alike.
Exception LibraryError(std::string_view code, const std::string& message) {
    return Engine::MakeError<MetagameServerError>(code, message);
}

// In JSON a server may tell more of it than we know.
Result<> Decode(const std::string& bytes, Protocol::Format format, protos::Error& error) {
    if (format == Protocol::Format::Binary) return Protocol::Decode(bytes, error);
    google::protobuf::util::JsonParseOptions options;
    options.ignore_unknown_fields = true;
    const auto status = google::protobuf::util::JsonStringToMessage(bytes, &error, options);
    if (!status.ok()) return Engine::MakeError(status.ToString());
    return {};
}

// A body that can't be decoded still gives an error, an internal one that says why, so that the
// request ends either way.
Exception ReadError(const std::string& bytes, Protocol::Format format) {
    protos::Error error;
    if (const Result<> read = Decode(bytes, format, error); !read)
        return LibraryError(MetagameServerError::internal, Engine::Describe(read.error()));
    // They come in any order, and two of the same content are the same error.
    std::map<std::string, std::string> sorted;
    for (const auto& [name, value] : error.metadata()) sorted.emplace(name, value);
    Vuderaz::Platform::TextMap metadata;
    for (const auto& [name, value] : sorted) metadata.Set(name, value);
    return Engine::MakeError<MetagameServerError>(error.code(), error.msg(), std::move(metadata));
}

// The server names its format in the welcome. Whatever isn't "json", an empty name too, means
// binary.
Protocol::Format FormatOf(const Frame& welcome) {
    return welcome.name == "json" ? Protocol::Format::Json : Protocol::Format::Binary;
}

void Log(BrannockLogLevel level, const char* does, const Frame& frame) {
    // Checked before the text is made, so that frames below the level cost no formatting. Of the
    // body just the size is told.
    if (level >= LogLevel())
        Log(level, Engine::Format("{0} {1} {2} {3}, {4} bytes", does, Engine::NameOf(frame.kind), frame.id,
                                  frame.name, frame.body.size()));
}

// One that throws keeps nobody else from hearing of theirs.
void Tell(const BrannockClient::OnEnd& onEnd, const Result<>& result) {
    try {
        onEnd(result);
    } catch (...) {
        Engine::ReportFailedHandler(onEnd.target_type());
    }
}

}  // namespace

// What the line's thread and the main one both know of a connection.
struct BrannockClient::Session {
    // Known to the main thread alone, and nobody any more once the game has let go of the connection.
    BrannockClient* client = nullptr;

    // Guards `answers`, which the main thread fills as it sends and the line's thread empties as
    // it hears.
    std::mutex mutex;
    std::map<std::uint32_t, Reader> answers;
    // Known to the line's thread alone.
    Protocol::Format format = Protocol::Format::Binary;

    // Large answers take long to read, and the main thread has a frame to draw.
    Result<> Read(const Frame& answer) {
        Reader reader;
        {
            // The reader is taken out under the lock but runs after it, so that a long answer
            // doesn't hold up the main thread when it wants to send.
            std::lock_guard lock(mutex);
            if (const auto node = answers.extract(answer.id)) reader = std::move(node.mapped());
        }
        // Either whoever asked doesn't want the body, or nobody has asked. `End` tells these apart
        // by looking for the id in `pending`.
        if (!reader) return {};
        const Result<> read = reader(answer.body, format);
        if (read) return {};
        return LibraryError(MetagameServerError::internal, Engine::Describe(read.error()));
    }
};

// The thread that makes the client becomes its main one, on which callbacks and events run.
BrannockClient::BrannockClient(LineMaker makeLine)
    : makeLine(std::move(makeLine)),
      main(Engine::ThisThread()) {}

BrannockClient::~BrannockClient() {
    HangUp();
    if (pending.empty()) return;
    // Posted rather than called, as a handler might reach for the client while it is being
    // destroyed. The list moves into the task, which needs nothing else of this object.
    main.Post([pending = std::move(pending)] {
        for (const auto& [id, onEnd] : pending)
            Tell(onEnd, LibraryError(MetagameServerError::internal, "brannock exited"));
    });
}

void BrannockClient::Connect(const Address& server, const Handshake& handshake) {
    if (state != BrannockClientState::Inited) throw std::logic_error("There is a connection already");
    Log(BrannockLogLevel::Info, Engine::Format("connects to {0}:{1}", server.host, server.port));
    // Pushes kept for one account mustn't reach another. When the same one connects again they
    // stay.
    if (std::exchange(player, handshake.accountID) != handshake.accountID) unheard.clear();
    state = BrannockClientState::Connecting;
    session = std::make_shared<Session>();
    session->client = this;
    // Holds the session and not `this`, because the line may still report when the client is gone.
    // `client` is looked at on the main thread, where it is also cleared, and so needs no lock.
    const auto tell = [main = main, session = session](auto report) {
        main.Post([session, report = std::move(report)] {
            if (session->client) report(*session->client);
        });
    };
    const auto onFrame = [tell, session = session](Frame frame) {
        // Requests are refused until the main thread has taken the welcome, so the format is known
        // before the first answer to one arrives.
        if (frame.kind == FrameKind::Welcome) session->format = FormatOf(frame);
        Result<> answer;
        if (frame.kind == FrameKind::Answer) answer = session->Read(frame);
        tell([frame = std::move(frame), answer](BrannockClient& client) { client.Take(frame, answer); });
    };
    const auto onEnd = [tell](const Exception& reason) {
        tell([reason](BrannockClient& client) { client.Leave(reason); });
    };
    try {
        line = makeLine(server, {onFrame, onEnd});
        // The handshake is JSON whatever the format, which isn't known before the welcome.
        line->Send({.kind = FrameKind::Handshake, .body = Engine::WriteJson(handshake.ToJson())});
    } catch (...) {
        // Whoever connects waits for the line to open or to end.
        onEnd(Engine::CaughtException());
    }
}

void BrannockClient::Disconnect() {
    // There is nothing to end without a connection, and one that is ending already shall not be
    // reported twice.
    if (state != BrannockClientState::Connecting && state != BrannockClientState::Connected) return;
    state = BrannockClientState::Disconnecting;
    HangUp();
    // What the line still says is no longer heard; this is.
    session = std::make_shared<Session>();
    session->client = this;
    // The state stays at Disconnecting until this runs, so `Connect` throws in the meantime. If
    // the client is destroyed first, `HangUp` clears `client` and nobody is told.
    main.Post([session = session] {
        if (session->client) session->client->Leave(nullptr);
    });
}

void BrannockClient::HangUp() {
    // Before anything else: reports that are already posted find no client and do nothing.
    if (session) session->client = nullptr;
    session.reset();
    // Taking leave of the server may take a while.
    if (!line) return;
    // The line is destroyed along with this task, away from the main thread.
    if (Engine::ThreadPool::Exists())
        Engine::ThreadPool::Current().Post([line = std::shared_ptr(std::move(line))] {});
    // Has work to do just where there is no thread pool; otherwise the line has been moved away.
    line.reset();
}

void BrannockClient::Leave(const Exception& reason) {
    Log(reason ? BrannockLogLevel::Warn : BrannockLogLevel::Info,
        "has no connection any more" + (reason ? ": " + Engine::Describe(reason) : ""));
    // Read before the state changes below. Whoever calls `Disconnect` while still connecting has
    // left that state, and hears of Disconnected rather than FailToConnect.
    const bool hasConnected = state != BrannockClientState::Connecting;
    // Those who are told of their requests can't begin anew before everybody knows.
    state = BrannockClientState::Disconnecting;
    HangUp();
    // The list is taken away first, so that handlers that call back into the client can't change
    // it under the loop.
    for (const auto& [id, onEnd] : std::exchange(pending, {}))
        Tell(onEnd, LibraryError(MetagameServerError::reset, "Internal Brannock error"));
    // Set before the event, so that its handler may connect again at once.
    state = BrannockClientState::Inited;
    NetWorkStateChangedEvent(
        hasConnected ? BrannockNetWorkState::Disconnected : BrannockNetWorkState::FailToConnect, reason);
}

void BrannockClient::Take(const Frame& frame, const Result<>& answer) {
    using enum FrameKind;
    const bool isBad = frame.kind == Error || frame.kind == Refusal || frame.kind == Kick;
    Log(isBad ? BrannockLogLevel::Error : BrannockLogLevel::Debug, "hears", frame);
    switch (frame.kind) {
        case Welcome:
            if (state != BrannockClientState::Connecting) return;
            state = BrannockClientState::Connected;
            // The main thread's own copy, for reading errors; the one in the session belongs to
            // the line's thread.
            format = FormatOf(frame);
            return NetWorkStateChangedEvent(BrannockNetWorkState::Connected, nullptr);
        case Refusal: return Leave(Engine::MakeError<MetagameConnectionError>(frame.name, frame.body));
        case Answer: return End(frame.id, answer);
        case Error: return End(frame.id, ReadError(frame.body, format));
        case Push: return this->Push(frame);
        case Kick:
            // From now on nothing can be sent, and nothing is expected.
            Disconnect();
            // Comes before Disconnected, as `Disconnect` has only posted the rest of the farewell.
            return NetWorkStateChangedEvent(BrannockNetWorkState::Kicked, nullptr);
        // Nothing is to be done for these. They are named without a default, so that a compiler
        // can warn about a kind that is added later.
        case Handshake:
        case Request:
        case QueuedRequest:
        case Heartbeat:
        case Notice: return;
    }
}

void BrannockClient::Request(Frame request, std::shared_ptr<google::protobuf::Message> answer, OnEnd onEnd,
                             std::chrono::milliseconds timeout) {
    Reader read;
    // Without a message to fill the reader stays empty, and the body of the answer isn't looked
    // at. Otherwise the reader shares the message, which therefore still exists when the line's
    // thread decodes into it.
    if (answer) {
        read = [answer = std::move(answer)](std::string_view body, Protocol::Format format) {
            return Protocol::Decode(body, *answer, format);
        };
    }
    Request(std::move(request), std::move(read), std::move(onEnd), timeout);
}

void BrannockClient::Notify(std::string route, std::string message) {
    // Without a connection a notice is dropped without a word, unlike a request. Its id is 0, as
    // no answer is expected.
    if (state == BrannockClientState::Connected)
        line->Send({FrameKind::Notice, 0, std::move(route), std::move(message)});
}

void BrannockClient::Request(Frame request, Reader read, OnEnd onEnd, std::chrono::milliseconds timeout) {
    // Refused before it is entered anywhere: a route of 256 bytes is one too long. The failure is
    // posted, so that `onEnd` comes by the main thread's queue, as it does for other requests.
    if (state != BrannockClientState::Connected || request.name.size() > longestRoute ||
        request.body.size() > longestMessage) {
        main.Post([onEnd = std::move(onEnd)] {
            Tell(onEnd, LibraryError(MetagameServerError::internal, "Failed to send request"));
        });
        return;
    }
    // Before it leaves: the answer may be here before this returns.
    pending.emplace(request.id, std::move(onEnd));
    {
        std::lock_guard lock(session->mutex);
        // In place of the one from before, where the server has failed at the same request.
        session->answers.insert_or_assign(request.id, std::move(read));
    }
    Log(BrannockLogLevel::Debug, "says", request);
    if (timeout == withoutTimeout) return line->Send(request);
    // Started and not awaited: the timer runs beside the request and keeps the session alive by
    // its own pointer.
    Expire(session, request.id, timeout);
    line->SendPatiently(request);
}

Engine::Task<> BrannockClient::Expire(std::shared_ptr<Session> session, std::uint32_t request,
                                      std::chrono::milliseconds timeout) {
    co_await Engine::Seconds(std::chrono::duration<double>(timeout).count());
    // A timer from an earlier connection finds its session without a client, and so can't end a
    // request of the next connection that has the same id.
    if (!session->client) co_return;
    session->client->End(request, LibraryError(MetagameServerError::timeout, "Internal Brannock error"));
}

// The callbacks go without being told anything. Answers that still arrive find no entry in
// `pending`.
void BrannockClient::ClearAllCallbacks() {
    // What goes with them may ask for something here.
    const auto forgotten = std::exchange(pending, {});
}

// The entry is taken out before its callback runs, so that the callback may send a request again
// and isn't told twice.
void BrannockClient::End(std::uint32_t id, const Result<>& result) {
    // Answers to what nobody has asked are let go.
    if (const auto node = pending.extract(id)) Tell(node.mapped(), result);
}

Engine::Subscription BrannockClient::OnRoute(std::string_view route,
                                             std::function<void(const std::string&)> handler) {
    // Waiting pushes are handed out by a task of their own, when the handler below is subscribed
    // and the caller has its subscription. The handle covers a client that is destroyed before
    // that.
    if (!unheard.empty()) {
        main.Post([self = Engine::Handle(this)] {
            if (self) self->PushUnheard();
        });
    }
    return routes[std::string(route)].Subscribe(std::move(handler));
}

void BrannockClient::OffRoute(std::string_view route, Engine::Subscription subscription) {
    if (const auto place = routes.find(route); place != routes.end()) place->second.Unsubscribe(subscription);
}

// Without a subscription all handlers of the route go. Later pushes for it wait as unheard again.
void BrannockClient::OffRoute(std::string_view route) {
    if (const auto place = routes.find(route); place != routes.end()) routes.erase(place);
}

void BrannockClient::Push(const Frame& push) {
    constexpr std::size_t mostUnheard = 100;
    // With 100 waiting, the oldest makes room for the new one. That joins the end of the queue
    // even when it has a handler, so that pushes go out in the order they came.
    if (unheard.size() == mostUnheard) unheard.pop_front();
    unheard.push_back(push);
    PushUnheard();
}

void BrannockClient::PushUnheard() {
    // What is longer would fill the memory, should nobody ever want it.
    constexpr std::size_t longestUnheard = 64 << 10;
    // A handler may destroy the client, after which neither `routes` nor `unheard` may be touched.
    const Engine::Handle self(this);
    // The queue is emptied first, since handlers may cause new pushes to be stored. What finds no
    // handler goes back in its old order.
    for (Frame& push : std::exchange(unheard, {})) {
        if (!self) return;
        const auto place = routes.find(push.name);
        if (place != routes.end() && place->second.HasHandlers()) {
            place->second(push.body);
        } else if (push.body.size() <= longestUnheard) {
            // 64 << 10 is 65,536 bytes; a longer push that has no handler now is dropped.
            unheard.push_back(std::move(push));
        }
    }
}

}  // namespace Brannock
