#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/web/WebStream.h"
#include "platform/metagame/Line.h"

namespace Brannock {

// The line to a real server, over TLS. It has a thread of its own, which only ever waits for the network.
class SecureLine : public Line {
public:
    // On the main thread, whose `Web` knows the way.
    SecureLine(const Address& server, Listener listener);
    ~SecureLine() override;

    void Send(const Frame& frame) override;
    void SendPatiently(const Frame& request) override;
    int Quality() const override { return quality; }

private:
    using Clock = std::chrono::steady_clock;

    void Run();
    // These fail when the connection is over.
    Engine::Result<> GoOn();
    Engine::Result<> Receive();
    Engine::Result<> TellFrames();
    Engine::Result<> SendWaiting();
    Engine::Result<> MindTheSilence();
    void NoteAnswer(const Frame& frame);
    // On a slow line a long answer keeps all others waiting, and none of them is lost.
    void PutAnswersOff(Clock::duration delay);
    bool IsAnswerOverdue();

    Listener listener;
    Engine::WebStream stream;
    FrameReader reader{longestFromServer};

    std::mutex mutex;
    std::string waiting;  // to be sent, from any thread
    std::string leaving;  // the rest of what was taken from there

    // Requests whose answer is due soon, the oldest first.
    struct Question {
        std::uint32_t id;
        Clock::time_point asked;
    };
    std::vector<Question> questions;  // guarded as well
    const std::chrono::seconds patienceWithAnswers;

    // How long the server may be silent now.
    std::chrono::seconds patience;
    bool hasOpened = false, hasAnswered = false;
    Clock::time_point lastHeard = Clock::now(), nextHeartbeat = lastHeard;
    Clock::time_point heartbeatSent;
    std::atomic<int> quality = 0;
    std::atomic<bool> isClosing = false;
    std::thread thread;
};

}  // namespace Brannock
