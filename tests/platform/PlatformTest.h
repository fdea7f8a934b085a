#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"

namespace Vuderaz::Platform {

// A game whose platform asks a server of the test's own.
class PlatformTest : public testing::Test {
protected:
    using Answering = std::function<std::string(const std::string& request)>;

    explicit PlatformTest(Answering answering = [](const std::string&) { return Answer("200 OK", "{}"); })
        : answer(std::move(answering)),
          server([this](TestServer::Peer& peer, const std::string& request) {
              const std::string text = answer(request);
              // Last, as the test may end, and what it answers with, once all requests are counted.
              ++requests;
              peer.Write(text);
          }) {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        runtime.web.TrustAuthority(server.Certificate());
        for (const std::string_view host : PlatformServiceHosts::All) {
            runtime.web.Reroute(host, server.Address().substr(std::string("https://").size()));
        }
    }

    static std::string Answer(const std::string& status, const std::string& body) {
        return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) +
               "\r\nConnection: close\r\n\r\n" + body;
    }

    // Frame by frame, as long as the server takes.
    void RunUntil(const std::function<bool()>& condition) {
        const auto begun = std::chrono::steady_clock::now();
        while (!condition()) {
            runtime.RunFrame();
            ASSERT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(30)) << "it never came";
        }
    }

    // All that was logged since the last call.
    static std::string TakeLog() {
        std::string log;
        for (const auto& entry : Engine::Journal::Instance().TakeNew()) log += entry.text + '\n';
        return log;
    }

    std::atomic<int> requests = 0;
    TestFolder folder;
    // The server may be asked until it is gone.
    Answering answer;
    TestServer server;
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}, folder.path / "store"}};
};

}  // namespace Vuderaz::Platform
