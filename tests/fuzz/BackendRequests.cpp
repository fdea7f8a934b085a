#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <string_view>

#include "backend/services/CloudSave.h"
#include "backend/services/Texts.h"
#include "engine/core/Clock.h"

namespace {

// Some answers are only for players.
std::map<std::string, std::string> SignIn(const Backend::Authentication& authentication) {
    Backend::Request request = Backend::Request::To("POST", "/accounts");
    using namespace nlohmann::literals;
    request.body = R"({"tenantId":"t","id":"ann","accountData":{}})";
    const Engine::Json answer = Engine::ParseJson(authentication.Take(request).body);
    return {{"vuderaz-platform-tenant-id", "t"},
            {"vuderaz-platform-player-id", "ann"},
            {"vuderaz-platform-player-token", answer.value("/account/securityToken"_json_pointer, "")}};
}

}  // namespace

// What anybody may send to the game's own servers: the first line is the method and the address, the rest the
// body.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Backend;
    static const Engine::Clock clock;
    static Database database(":memory:");
    static const Authentication authentication(database);
    static const CloudSave cloudSave(database, authentication);
    static const Texts texts("/");
    static const std::map<std::string, std::string> player = SignIn(authentication);

    const std::string_view input(reinterpret_cast<const char*>(data), size);
    const std::string_view line = input.substr(0, input.find('\n'));
    const std::size_t blank = std::min(line.find(' '), line.size());
    Request request =
        Request::To(std::string(line.substr(0, blank)), line.substr(std::min(blank + 1, line.size())));
    request.headers = player;
    request.body = input.substr(std::min(line.size() + 1, input.size()));
    for (const Service* service :
         std::initializer_list<const Service*>{&authentication, &cloudSave, &texts}) {
        const Answer answer = service->Take(request);
        if (answer.status >= 500 || !Engine::Json::accept(answer.body)) std::abort();
    }
    return 0;
}
