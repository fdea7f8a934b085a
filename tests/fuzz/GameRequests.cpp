/*
 * Signs in a guest as Ann and then feeds the server a series of routes and messages cut from the
 * fuzzer's bytes. Replies come back through Listener, which ends the process if the server reports
 * an accident or maintenance, kicks or cuts the guest, or refuses with bytes that cannot be
 * decoded; other refusals and answers are accepted. Server, database and token are static, so what
 * one input changes can still be there for the next.
 */
#include <google/protobuf/stubs/logging.h>

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string_view>

#include "backend/game/GameServer.h"
#include "engine/storage/Content.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/error.pb.h"
#include "tests/support/AskBackend.h"
#include "tests/support/SwiftDatabase.h"

namespace {

using namespace Backend;

// Accidents are the server's own fault, whatever was asked.
class Listener : public GameLine {
public:
    void Answer(std::uint32_t, std::string) override {}
    void Refuse(std::uint32_t, std::string bytes) override {
        protos::Error error;
        const bool isRead = Protocol::Decode(bytes, error).IsSuccessful();
        if (!isRead || error.msg() == accident->what() || error.msg() == inMaintenance->what()) std::abort();
    }
    void Push(const std::string&, std::string) override {}
    void Kick() override { std::abort(); }
    void Cut() override { std::abort(); }
    void Pause(std::chrono::milliseconds) override {}
};

const Rules::Rulebook& Prices() {
    static const Rules::Rulebook rules = [] {
        const Engine::Content content({LOOPRIDE_SOURCE "/content"});
        return Rules::Rulebook();
    }();
    return rules;
}

}  // namespace

// What a player's game may ask, line by line: "match3.finish" and its message, which is as long as the byte
// between them says.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    google::protobuf::SetLogHandler(nullptr);  // it tells of every letter that is none
    static Engine::Clock clock(Engine::Clock::Source::Hand);
    static SwiftDatabase database;
    static Reception reception(database, {.folder = std::filesystem::temp_directory_path() / "loopride-fuzz",
                                          .content = {LOOPRIDE_SOURCE "/content"}});
    static const std::string token = TokenOfAnn(reception);
    static GameServer server(database, Prices(), {.isForDevelopers = true});
    clock.Sleep(std::chrono::minutes(10));
    Listener line;
    GameGuest guest{line};
    protos::AuthenticateArgs arguments;
    arguments.set_id("ann");
    arguments.set_security_token(token);
    arguments.set_additional_args(R"({"TenantID":"t"})");
    server.Take(guest, {1, "authenticationHandler.authenticate", Protocol::Encode(arguments)});

    std::string_view input(reinterpret_cast<const char*>(data), size);
    while (!input.empty()) {
        const std::string_view route = input.substr(0, input.find('\n'));
        input.remove_prefix(std::min(route.size() + 1, input.size()));
        // For "a.b", a line break, the byte 2 and "hi", the route is "a.b", the length 2 and the
        // body "hi"; the next route starts right after it. A body shorter than promised is taken
        // as it is, and with no bytes left the length is 0.
        const std::size_t length = input.empty() ? 0 : static_cast<std::uint8_t>(input.front());
        const std::string_view body = input.substr(std::min<std::size_t>(1, input.size()), length);
        input.remove_prefix(std::min(body.size() + 1, input.size()));
        // It would leave nobody to go on with.
        if (route == "account.delete") continue;
        server.Take(guest, {2, std::string(route), std::string(body)});
        server.LetTimePass();
    }
    // The server outlives this call, while guest and line do not, so the guest has to leave before
    // they are gone.
    server.Leave(guest);
    return 0;
}
