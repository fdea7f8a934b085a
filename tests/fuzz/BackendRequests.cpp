#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <string_view>

#include "engine/core/Clock.h"
#include "tests/support/AskBackend.h"
#include "tests/support/SwiftDatabase.h"

namespace {

using Backend::Answer;
using Backend::Reception;
using Backend::Request;

// Takes the text up to a sign away from the front.
std::string_view Cut(std::string_view& text, char sign) {
    const std::string_view part = text.substr(0, text.find(sign));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    return part;
}

}  // namespace

// What anybody may send to the game's own servers: "POST cloud-save ann /documents/a" asks as Ann, who is the
// only player. The body follows on the next line.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static Engine::Clock clock(Engine::Clock::Source::Hand);
    clock.Sleep(std::chrono::minutes(1));  // so that nobody is held back for haste
    static Backend::SwiftDatabase database;
    static Reception reception(database, {.folder = std::filesystem::temp_directory_path() / "loopride-fuzz",
                                          .content = {LOOPRIDE_SOURCE "/content"}});
    // Some answers are only for players.
    static const std::string token = Backend::TokenOfAnn(reception);

    std::string_view input(reinterpret_cast<const char*>(data), size);
    std::string_view line = Cut(input, '\n');
    const std::string method(Cut(line, ' ')), service(Cut(line, ' ')), player(Cut(line, ' '));
    Request request = Request::To(method, line);
    request.body = input;
    const Answer answer = Ask(reception, service, std::move(request), {"t", player, token});
    if (answer.status >= 500 || !Engine::Json::accept(answer.body)) std::abort();
    return 0;
}
