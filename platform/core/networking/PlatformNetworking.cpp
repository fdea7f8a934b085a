/*
 * Carries requests to the platform's services over the engine's web layer. Send starts Carry, a
 * coroutine that moves to the main thread, refuses malformed requests, then sends, measures and
 * waits in a loop until ReasonToStop gives a reason. HandOver then has the body parsed, in the
 * background when it is large, and tells the reader. One cancellation token runs through the
 * waits, so that a request still waiting when it is cancelled ends without calling back.
 */
#include "platform/core/networking/PlatformNetworking.h"

#include <algorithm>
#include <array>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Text.h"
#include "engine/core/Uuid.h"
#include "engine/web/Web.h"
#include "platform/core/PlainText.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/PlatformThreading.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/core/telemetry/PlatformMetrics.h"

namespace Vuderaz::Platform {
namespace {

using Engine::WebAnswer;
using std::chrono::seconds;

// Taking apart more than this would be felt in the frame.
constexpr std::size_t largeBody = 1'024;

std::string_view MethodText(HTTPMethod method) {
    // The enum's value is the index, so the texts must stay in the order of HTTPMethod, and a new
    // method needs its text at the same place.
    constexpr std::array texts{"", "GET", "POST", "PATCH", "PUT"};
    return texts[static_cast<std::size_t>(method)];
}

// Without a '?' or '#' the search yields npos and the whole text stays; "/v1/items?a=1" becomes
// "/v1/items".
std::string_view WithoutQuery(std::string_view url) { return url.substr(0, url.find_first_of("?#")); }

std::string AddressOf(const PlatformRequest& request) {
    // A query written into the url itself is cut off here; what counts is request.query. If that
    // holds a=1 and then b=2, the address ends in "?b=2&a=1".
    std::string address(WithoutQuery(request.url));
    char sign = '?';
    // The services have always been asked in this order: what was added last comes first.
    for (auto entry = request.query.end(); entry != request.query.begin();) {
        const auto& [key, value] = *--entry;
        address += sign + UrlEncoded(key) + '=' + UrlEncoded(value);
        sign = '&';
    }
    return address;
}

const char* ReasonToRefuse(const PlatformRequest& request) {
    if (request.url.find("://") == std::string::npos) return "Invalid address";
    if (request.method == HTTPMethod::Unknown) return "Invalid HTTP method";
    if (request.method == HTTPMethod::Get && !request.body.empty())
        return "GET method does not allow payload";
    return nullptr;
}

// None when the next attempt may have more luck.
const char* ReasonToStop(const WebAnswer& answer, int attempt, const PlatformNetworkingOptions& options) {
    if (answer.IsSuccess()) return "[Networking] Request succeeded. Will not retry.";
    // A timeout that the options allow to be outlasted falls through to the count of attempts
    // below, like a server's failure.
    if (answer.IsTimeout() && !options.outlastsTimeouts)
        return "[Networking] Request timed out. Will not retry.";
    if (answer.status >= 400 && answer.status < 500)
        return "[Networking] Request failed with status code in the 400 range. Will not retry.";
    if (answer.result == Engine::WebResult::DataProcessingError)
        return "[Networking] The answer is too large. Will not retry.";
    // Attempts count from 1, so a maximum of 1 means a single try. With 3, a status of 503 is
    // tried again after the first and second attempt and given up after the third.
    if (attempt >= options.exponentialBackoffMaxAttempts)
        return "[Networking] Reached maximum number of retry attempts. Will not retry.";
    return nullptr;
}

seconds RetryInterval(const PlatformNetworkingOptions& options, int attempt) {
    // A day is as good as for ever, and can't overflow.
    constexpr seconds longest = std::chrono::days(1);
    const seconds limit = options.maxRetryInterval > seconds(0) ? options.maxRetryInterval : longest;
    // With a base of 2 seconds the waits are 4, 8 and 16 seconds after attempts 1, 2 and 3; a
    // limit of 10 turns the third into 10. The shift stops at 20, a factor of 1,048,576, however
    // many attempts there are.
    const auto doubled =
        options.exponentialBackoffRetryInterval.count() * (std::int64_t(1) << std::min(attempt, 20));
    return std::clamp(seconds(doubled), seconds(0), limit);
}

// Each line about how the log is sent would be another to send, and so would each measurement.
bool IsForCollector(const PlatformRequest& request) {
    using namespace PlatformServiceHosts;
    const std::string_view host = HostOf(request.url);
    return host == RemoteLoggingHost || host == TelemetryHost;
}

PlatformAnswer AsPlatformAnswer(const WebAnswer& answer) {
    PlatformAnswer plain{answer.data, answer.status};
    // A timeout is reported by the platform's own code in place of the HTTP status, so callers can
    // tell it from a server's answer. The body is passed on even when the request failed.
    if (answer.IsTimeout()) plain.statusCode = static_cast<int>(NetworkError::Timeout);
    if (!answer.IsSuccess()) {
        plain.error = {answer.IsTimeout() ? answer.error : std::string(Engine::NameOf(answer.result))};
    }
    return plain;
}

}  // namespace

std::string UrlEncoded(std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string encoded;
    // Unsigned, as a byte above 127 would otherwise give a negative index below. The byte 0xC3
    // becomes "%C3": its upper four bits are 12, the digit C, and its lower four are 3.
    for (const unsigned char letter : text) {
        if (IsPlainLetter(letter, "-._~")) {
            encoded += static_cast<char>(letter);
        } else {
            encoded += {'%', digits[letter >> 4], digits[letter & 15]};
        }
    }
    return encoded;
}

std::string ErrorText(const PlatformAnswer& answer) {
    // The answer must hold an error; this isn't checked.
    return answer.error->message + " (" + std::to_string(answer.statusCode) + ')';
}

PlatformNetworking::PlatformNetworking(const PlatformThreading& threading, const PlatformIdentity& identity,
                                       PlatformType platformType, PlatformNetworkingOptions defaultOptions,
                                       PlatformLogger logger)
    : threading(threading),
      identity(identity),
      platformType(platformType),
      defaultOptions(defaultOptions),
      logger(std::move(logger)) {}

void IPlatformNetworking::SetPlatformHeader(const std::string& name, const std::string& value) {
    // Drops the name in whatever letter case it was set before, so that two spellings of one
    // header can't stand side by side.
    RemovePlatformHeader(name);
    headers.Set(name, value);
}

void IPlatformNetworking::RemovePlatformHeader(const std::string& name) {
    TextMap left;
    for (const auto& [known, value] : headers) {
        if (Engine::ToLower(known) != Engine::ToLower(name)) left.Set(known, value);
    }
    headers = std::move(left);
}

void PlatformNetworking::MeasureWith(PlatformMetrics& metrics) {
    // Keeps just the address of the histogram, which has to stay valid for as long as requests are
    // measured.
    requestDuration =
        &metrics.CreateHistogram("vuderaz.platform.sdk.networking.request_duration",
                                 "the duration of the networking requests in milliseconds", "ms");
}

void PlatformNetworking::Send(PlatformRequest request, Reader reader) {
    // The token is taken now, so a later cancellation also reaches requests that are already on
    // their way.
    Carry(std::move(request), std::move(reader), cancellation.Token());
}

Engine::Task<> PlatformNetworking::Carry(PlatformRequest request, Reader reader,
                                         Engine::Cancellation disposed) {
    // Send may be called from any thread, while what follows, such as reading the default options
    // and the headers, belongs to the main one.
    co_await threading.Main().Switch();
    disposed.ThrowIfRequested();
    if (const char* reason = ReasonToRefuse(request)) {
        // Waits a frame so that the callback can't run before the caller's SendRequest has
        // returned. Parse is left out: a reader that has no data yet reads the empty body in Tell.
        co_await Engine::NextFrame(disposed);
        reader->Tell({{}, static_cast<int>(NetworkError::InternalError), {{reason}}});
        co_return;
    }
    // Sent again, as its answer was lost, it is still the same, and isn't carried out twice.
    const std::string id = Engine::NewUuid();
    // Options of the request replace the defaults as a whole; the two aren't merged member by
    // member.
    const PlatformNetworkingOptions options = request.options.value_or(defaultOptions);
    for (int attempt = 1;; ++attempt) {
        // Asked first, so that the fields aren't built when nobody will read them.
        if (LogsDebug()) {
            About(request)
                .WithFields(
                    {{"current_attempt", attempt}, {"max_attempts", options.exponentialBackoffMaxAttempts}})
                .LogDebug("[Networking] Performing web request");
        }
        const std::chrono::nanoseconds begun = Engine::Clock::Current().Stopwatch();
        Engine::Completion<> arrived;
        // Must come before the transfer, whose callback takes over the completion by move.
        // Awaiting this task instead of the bare one is what lets a cancellation end the wait.
        const Engine::Task<> arriving = Engine::AttachCancellation(arrived.Task(), disposed);
        const Engine::WebTransfer transfer = Engine::Web::Current().Send(
            Prepare(request, id, options),
            [arrived = std::move(arrived)](const WebAnswer&) { arrived.TrySet(); });
        co_await arriving;
        // It stays there, and needn't be copied for each who looks at it.
        const WebAnswer& answer = transfer.Wait();
        // Measured for each attempt by itself, so a request that is retried twice counts three
        // times, without the pauses between.
        Measure(request, answer, Engine::Clock::Current().Stopwatch() - begun);

        if (const char* reason = ReasonToStop(answer, attempt, options)) {
            LoggerFor(request).LogDebug(reason);
            // Not awaited, since nothing is left to do here; the answer is passed as a copy
            // because the transfer ends with this coroutine.
            HandOver(AsPlatformAnswer(answer), std::move(reader), disposed);
            co_return;
        }
        const seconds interval = RetryInterval(options, attempt);
        LoggerFor(request).LogDebug("[Networking] Will retry request after {0} seconds", interval.count());
        co_await Engine::Seconds(static_cast<double>(interval.count()), disposed);
    }
}

Engine::Task<> PlatformNetworking::HandOver(PlatformAnswer answer, Reader reader,
                                            Engine::Cancellation disposed) const {
    // A body of 1024 bytes is still parsed at once, one of 1025 goes to a background thread.
    const bool isLarge = answer.rawData.size() > largeBody;
    if (isLarge) {
        // The lambda refers to the answer and the reader in this coroutine's frame, which stays
        // alive because the parsing is awaited.
        const Engine::Task<> parsing =
            threading.Dispatch([&] { reader->Parse(answer.rawData); }, ThreadType::Background);
        co_await parsing;
        // The platform may have been disposed during the parsing, and its callbacks must not run
        // any more.
        disposed.ThrowIfRequested();
    } else {
        reader->Parse(answer.rawData);
    }
    reader->Tell(std::move(answer));
    // To clear away what was large takes a while as well.
    if (isLarge) Engine::ThreadPool::Current().Post([done = std::move(reader)] {});
}

Engine::WebRequest PlatformNetworking::Prepare(const PlatformRequest& request, const std::string& id,
                                               const PlatformNetworkingOptions& options) const {
    Engine::WebRequest prepared{AddressOf(request), std::string(MethodText(request.method))};
    prepared.body = request.body;
    prepared.timeout = options.requestTimeout;
    prepared.headers.Set("Content-Type", "application/json; charset=UTF-8");
    const bool knowsPlayer = PlatformServiceHosts::KnowsPlayer(PlatformServiceHosts::HostOf(request.url));
    // Reading twice does no harm, so GET goes without a key; for the others Carry passes the same
    // id with each attempt.
    if (knowsPlayer && request.method != HTTPMethod::Get) prepared.headers.Set("Idempotency-Key", id);
    for (const auto& [name, value] : request.headers) {
        if (PlatformServiceHosts::IsPlatformHeader(name)) {
            logger.LogWarning("[Networking] Platform default header '{0}' cannot be overwritten.", name);
        } else {
            prepared.headers.TrySet(name, value);
        }
    }
    // These headers include the player's token, so they go just to hosts for which KnowsPlayer
    // holds.
    if (knowsPlayer) {
        for (const auto& [name, value] : GetPlatformHeaders()) prepared.headers.TrySet(name, value);
    }
    return prepared;
}

TextMap PlatformNetworking::GetPlatformHeaders() const {
    using namespace PlatformServiceHosts;
    TextMap headers = IPlatformNetworking::GetPlatformHeaders();
    const auto set = [&](std::string_view name, std::string_view value) {
        // Removed even when the platform has no value yet, so that a header which a service set
        // under this name can't pass for the platform's own.
        headers.Remove(name);
        // What isn't known yet is left out.
        if (!value.empty()) headers.Set(std::string(name), std::string(value));
    };
    set(SDKVersionHeader, PlatformIdentity::platformVersion);
    set(BundleIdHeader, identity.bundleId);
    set(TenantIdHeader, identity.TenantId());
    set(PlayerIdHeader, identity.accountId);
    set(PlayerTokenHeader, identity.securityToken);
    set(RuntimePlatformHeader, Engine::NameOf(platformType));
    return headers;
}

PlatformLogger PlatformNetworking::LoggerFor(const PlatformRequest& request) const {
    // A default logger writes nothing, so callers needn't ask about the host themselves.
    return IsForCollector(request) ? PlatformLogger() : logger;
}

// The query may hold a proof of who the player is.
PlatformLogger PlatformNetworking::About(const PlatformRequest& request) const {
    return LoggerFor(request).WithFields({{"method", std::string(MethodText(request.method))},
                                          {"url", std::string(WithoutQuery(request.url))}});
}

void PlatformNetworking::Measure(const PlatformRequest& request, const WebAnswer& answer,
                                 std::chrono::nanoseconds duration) const {
    // Fractions are kept: 1,500,000 nanoseconds become 1.5.
    const double milliseconds = std::chrono::duration<double, std::milli>(duration).count();
    const std::string_view success = answer.IsSuccess() ? "True" : "False";
    if (LogsDebug()) {
        About(request)
            .WithFields({{"status_code", answer.status}, {"success", answer.IsSuccess()}})
            .LogDebug("[Networking] Request took {0}ms", milliseconds);
    }
    // The debug line above is independent of the histogram, which is missing until MeasureWith was
    // called.
    if (!requestDuration || IsForCollector(request)) return;
    requestDuration->Observe(milliseconds, {{"method", MethodText(request.method)},
                                            {"service_host", PlatformServiceHosts::HostOf(request.url)},
                                            {"status_code", std::to_string(answer.status)},
                                            {"success", success}});
}

}  // namespace Vuderaz::Platform
