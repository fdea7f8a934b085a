/*
 * Gets the time from a web address whose whole answer is a number of seconds. Sync forgets the old
 * time and sends the request; the answer is parsed, stored and then announced through
 * OnFinishSync, with failures passing through Fail.
 */
#include "localization/time/HttpClock.h"

#include <charconv>

#include "engine/core/Journal.h"
#include "engine/web/Web.h"

namespace Vuderaz::Services {
namespace {

std::optional<Engine::DateTime> ReadSeconds(std::string_view text) {
    while (text.ends_with('\n') || text.ends_with('\r') || text.ends_with(' ')) text.remove_suffix(1);
    // Up to the year 9999, the last that dates can tell.
    constexpr std::int64_t latest = 253'402'300'799;
    std::int64_t seconds = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), seconds);
    // The number must fill the whole text: "1700000000" passes, while "1700000000.5", an empty
    // text or an overflowing number gives none.
    if (fault != std::errc() || end != text.data() + text.size() || seconds <= 0 || seconds > latest)
        return std::nullopt;
    return Engine::DateTime::FromUnix(std::chrono::seconds(seconds));
}

}  // namespace

void ServerClock::Fail(const std::string& message) {
    Engine::LogWarning(message);
    OnFinishSync({false, message});
}

void HttpClock::Sync() {
    // Until the answer arrives, GetServerTime gives none rather than the time of an earlier call.
    time.reset();
    Engine::Web::Current().Send({url}, Engine::Handle(*this), [this](const Engine::WebAnswer& answer) {
        time = answer.IsSuccess() ? ReadSeconds(answer.data) : std::nullopt;
        // The time is stored before this call, so a listener can already read it.
        if (time) return OnFinishSync({true});
        // An answer that isn't a time may be a whole page, so only its beginning is logged.
        constexpr std::size_t telling = 100;
        const std::string problem = answer.IsSuccess()
                                        ? "failed to parse text to date " + answer.data.substr(0, telling)
                                        : answer.error;
        Fail("[SafeDateTime] HttpClock - error while getting remote clock: " + problem);
    });
}

}  // namespace Vuderaz::Services
