#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/core/PlatformIdentity.h"
#include "platform/metagame/MetagameConnection.h"
#include "protocol/error.pb.h"

// A game server inside the test, and the game's connection to it. It answers in the frame after the one that
// asked:
//
//     MockGameServer server;
//     server.MockRoute(Match3Routes::Start, [](const auto&) { return protos::Empty(); });
//     server.connection.Connect();
//     runtime.RunFrame();
class MockGameServer {
    using Frame = Brannock::Frame;
    using FrameKind = Brannock::FrameKind;

public:
    // What a mocked route throws to refuse.
    struct Refusal {
        std::string code, message;
    };

    explicit MockGameServer(Vuderaz::Platform::MetagameConnectionOptions options = {})
        : options(std::move(options)) {}

    // Others are refused with "404".
    template <class Question, class Answer, class Function>
    void MockRoute(const Rivoze::Server::Routes::Route<Question, Answer>& route, Function answer) {
        routes[route.WireName()] = [this, answer](const std::string& bytes) {
            Question question;
            EXPECT_TRUE(Protocol::Decode(bytes, question, format));
            return Protocol::Encode(Answer(answer(question)), format);
        };
    }

    // For what isn't part of the schema.
    void MockPlainly(const std::string& route, std::function<std::string(const std::string&)> answer) {
        routes[route] = std::move(answer);
    }

    template <class Push>
    void Send(const Rivoze::Server::Routes::Hook<Push>& hook, const std::type_identity_t<Push>& push) {
        Tell({FrameKind::Push, 0, std::string(hook.GetMetagameRoute()), Protocol::Encode(push, format)});
    }
    void SendPlainly(const std::string& hook, const std::string& push) {
        Tell({FrameKind::Push, 0, hook, push});
    }
    void Kick() { Tell({FrameKind::Kick}); }
    // The connection breaks, with all that is under way.
    void HangUp() { listener.onEnd(Engine::MakeError("The server has hung up")); }

    // Answers what isn't mocked, if there is one: a real server's connection, say.
    Vuderaz::Platform::MetagameConnection* fallback = nullptr;
    // Whom it lets in, if anybody.
    std::string refusal;
    // In which the game and this speak, once it has connected.
    Protocol::Format format = Protocol::Format::Binary;
    // So many attempts to connect find nobody.
    int absences = 0;
    // What the game said of itself when it last connected.
    std::string handshake;
    // Takes requests, and never answers.
    bool isSilent = false;
    // Carries them out, but no answer arrives.
    bool losesAnswers = false;
    // All that was asked, oldest first: "metagame.match3.start".
    std::vector<std::string> asked;
    Vuderaz::Platform::PlatformIdentity player{.accountId = "ann"};

private:
    struct MockLine : Brannock::Line {
        explicit MockLine(MockGameServer& server) : server(server) {}
        void Send(const Frame& frame) override { server.Take(frame); }
        MockGameServer& server;
    };

    void Tell(Frame frame) const { listener.onFrame(std::move(frame)); }

    void Take(const Frame& frame) {
        if (frame.kind == FrameKind::Handshake) handshake = frame.body;
        if (frame.kind == FrameKind::Handshake && absences-- > 0) return HangUp();
        if (frame.kind == FrameKind::Handshake)
            return Tell(refusal.empty()
                            ? Frame{FrameKind::Welcome, 0, format == Protocol::Format::Json ? "json" : ""}
                            : Frame{FrameKind::Refusal, 0, refusal});
        asked.push_back(frame.name);
        if (frame.kind == FrameKind::Notice) return;
        if (isSilent) return;
        try {
            const auto route = routes.find(frame.name);
            if (route == routes.end() && fallback) return PassOn(frame);
            if (route == routes.end()) throw Refusal{"404", "Route mock not found"};
            // A queued one that comes again is answered again, and that is all.
            const bool isKnown = frame.kind == FrameKind::QueuedRequest && frame.id == lastQueued.id;
            const Frame answer =
                isKnown ? lastQueued : Frame{FrameKind::Answer, frame.id, "", route->second(frame.body)};
            if (frame.kind == FrameKind::QueuedRequest) lastQueued = answer;
            if (!losesAnswers) Tell(answer);
        } catch (const Refusal& refused) {
            protos::Error error;
            error.set_code(refused.code);
            error.set_msg(refused.message);
            std::string text = Protocol::Encode(error, format);
            // A real one may tell more than games know.
            if (format == Protocol::Format::Json) text.insert(1, R"("trace":"x",)");
            Tell({FrameKind::Error, frame.id, "", text});
        }
    }

    // Messages stay whole, also where nobody knows what is in them.
    void PassOn(Frame frame) const {
        using google::protobuf::Empty;
        Empty question;
        EXPECT_TRUE(question.ParseFromString(frame.body));
        const auto answer = std::make_shared<Empty>();
        frame.name.erase(0, std::string("metagame.").size());
        const auto asking =
            fallback->Request(Rivoze::Server::Routes::ServerRoute(frame.name), question, answer);
        [](auto asking, auto answer, std::uint32_t id, auto tell) -> Engine::Task<> {
            const Engine::Result<> ended = co_await asking;
            const auto* error = Engine::ErrorAs<Vuderaz::Platform::MetagameServerError>(ended.error());
            protos::Error refusal;
            if (error) refusal.set_code(error->Code());
            if (error) refusal.set_msg(error->Message());
            tell(ended ? Frame{FrameKind::Answer, id, "", answer->SerializeAsString()}
                       : Frame{FrameKind::Error, id, "", Protocol::Encode(refusal)});
        }(asking, answer, frame.id, listener.onFrame);
    }

    std::map<std::string, std::function<std::string(const std::string&)>> routes;
    const Vuderaz::Platform::MetagameConnectionOptions options;
    Frame lastQueued;
    Brannock::Line::Listener listener;
    Vuderaz::Platform::PlatformMetrics metrics{Engine::Clock::Current(), {}};

public:
    Vuderaz::Platform::MetagameConnection connection{
        [this](const Brannock::Address&, Brannock::Line::Listener wanted) {
            listener = std::move(wanted);
            return std::make_unique<MockLine>(*this);
        },
        options,
        player,
        []() -> Engine::Task<Engine::Result<Brannock::Handshake>> { co_return Brannock::Handshake{}; },
        metrics,
        {}};
};
