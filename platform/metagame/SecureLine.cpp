#include "platform/metagame/SecureLine.h"

#include <algorithm>
#include <csignal>
#include <utility>

#include "engine/core/Crypto.h"
#include "engine/web/Web.h"
#include "platform/metagame/MetagameErrors.h"

namespace Brannock {
namespace {

using Engine::Result;

// Somebody waits in front of the screen.
constexpr std::chrono::seconds heartbeat{2};
constexpr std::chrono::seconds longestSilence{7};

// A server that hangs up while we write must end the connection, not the game.
void IgnoreBrokenPipes() {
    sigset_t hangUp;
    sigemptyset(&hangUp);
    sigaddset(&hangUp, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &hangUp, nullptr);
}

Engine::WebWay WayTo(const Address& server) {
    Engine::WebWay way = Engine::Web::Current().WayTo(server.host, server.port);
    way.pinnedKeys = server.pinnedKeys.List();
    way.isPlain = server.isPlain;
    return way;
}

}  // namespace

bool PinnedKeys::Add(const std::string& certificate) {
    const std::optional<std::string> digest = Engine::PublicKeyDigest(certificate);
    if (!digest) return false;
    keys += (keys.empty() ? "sha256//" : ";sha256//") + Engine::ToBase64(*digest);
    isSkipped = false;
    return true;
}

SecureLine::SecureLine(const Address& server, Listener listener)
    : listener(std::move(listener)),
      stream(WayTo(server)),
      patienceWithAnswers(server.patienceWithAnswers),
      patience(server.patience),
      thread([this] { Run(); }) {}

SecureLine::~SecureLine() {
    isClosing = true;
    stream.Wake();
    thread.join();
}

void SecureLine::Send(const Frame& frame) {
    if (frame.kind == FrameKind::Request || frame.kind == FrameKind::QueuedRequest) {
        std::lock_guard lock(mutex);
        questions.push_back({frame.id, Clock::now()});
    }
    SendPatiently(frame);
}

void SecureLine::SendPatiently(const Frame& request) {
    const std::string bytes = ToBytes(request);
    {
        std::lock_guard lock(mutex);
        waiting += bytes;
    }
    stream.Wake();
}

void SecureLine::Run() {
    IgnoreBrokenPipes();
    Result<> going;
    while (going && !isClosing) going = GoOn();
    stream.Close();
    if (going) return;
    listener.onEnd(Engine::MakeError<Vuderaz::Platform::MetagameConnectionError>(
        "Connection lost", Engine::Describe(going.error())));
}

Result<> SecureLine::GoOn() {
    const Result<bool> isOpen = stream.IsOpen();
    if (!isOpen) return isOpen.error();
    if (*isOpen) {
        // On a slow network it took long to get here, and the server's own words are still to come.
        if (!std::exchange(hasOpened, true)) lastHeard = Clock::now();
        if (const Result<> received = Receive(); !received) return received;
    }
    if (const Result<> minded = MindTheSilence(); !minded) return minded;
    if (*isOpen) {
        if (const Result<> sent = SendWaiting(); !sent) return sent;
    }
    const Clock::time_point next = std::min(nextHeartbeat, lastHeard + patience);
    stream.Wait(std::chrono::ceil<std::chrono::milliseconds>(next - Clock::now()), !leaving.empty());
    return {};
}

Result<> SecureLine::Receive() {
    while (true) {
        const Result<std::string> bytes = stream.Read();
        if (!bytes) return bytes.error();
        if (bytes->empty()) return {};
        const Clock::time_point now = Clock::now();
        if (reader.HasBegunNext()) PutAnswersOff(now - lastHeard);
        lastHeard = now;
        reader.Add(*bytes);
        if (const Result<> told = TellFrames(); !told) return told;
    }
}

Result<> SecureLine::TellFrames() {
    while (true) {
        Result<std::optional<Frame>> frame = reader.Next();
        if (!frame) return frame.error();
        if (!*frame) return {};
        hasAnswered = true;
        patience = longestSilence;
        NoteAnswer(**frame);
        if ((*frame)->kind == FrameKind::Heartbeat) {
            quality = static_cast<int>(
                std::chrono::round<std::chrono::milliseconds>(lastHeard - heartbeatSent).count());
        } else {
            listener.onFrame(std::move(**frame));
        }
    }
}

Result<> SecureLine::SendWaiting() {
    {
        std::lock_guard lock(mutex);
        leaving += std::exchange(waiting, {});
    }
    while (!leaving.empty()) {
        const Result<std::size_t> sent = stream.Write(leaving);
        if (!sent) return sent.error();
        if (*sent == 0) break;
        leaving.erase(0, *sent);
    }
    return {};
}

Result<> SecureLine::MindTheSilence() {
    const Clock::time_point now = Clock::now();
    if (now >= lastHeard + patience) return Engine::MakeError("The server is silent");
    // Requests that got lost while the rest arrives come again over the next connection.
    if (IsAnswerOverdue()) return Engine::MakeError("The server owes an answer");
    if (now < nextHeartbeat) return {};
    nextHeartbeat = now + heartbeat;
    // The first words are the game's own.
    if (hasAnswered) {
        leaving += ToBytes({FrameKind::Heartbeat});
        heartbeatSent = now;
    }
    return {};
}

void SecureLine::NoteAnswer(const Frame& frame) {
    if (frame.kind != FrameKind::Answer && frame.kind != FrameKind::Error) return;
    std::lock_guard lock(mutex);
    std::erase_if(questions, [&](const Question& question) { return question.id == frame.id; });
}

void SecureLine::PutAnswersOff(Clock::duration delay) {
    std::lock_guard lock(mutex);
    for (Question& question : questions) question.asked += delay;
}

bool SecureLine::IsAnswerOverdue() {
    std::lock_guard lock(mutex);
    return !questions.empty() && !reader.HasBegunNext() &&
           Clock::now() >= questions.front().asked + patienceWithAnswers;
}

}  // namespace Brannock
