#include "protocol/Timestamps.h"

#include <google/protobuf/timestamp.pb.h>

#include <algorithm>
#include <chrono>

namespace Protocol {

using std::chrono::seconds;

Engine::DateTime ToDateTime(const google::protobuf::Timestamp& time) {
    // The first and the last second that a date can hold; a peer may send any number.
    constexpr std::int64_t first = -62'135'596'800, last = 253'402'300'799;
    const seconds whole(std::clamp(time.seconds(), first, last));
    const std::chrono::nanoseconds rest(std::clamp(time.nanos(), 0, 999'999'999));
    return Engine::DateTime::FromUnix(whole + std::chrono::floor<Engine::TimeSpan>(rest));
}

google::protobuf::Timestamp ToTimestamp(Engine::DateTime utc) {
    const auto whole = std::chrono::floor<seconds>(utc.SinceUnixEpoch());
    google::protobuf::Timestamp time;
    time.set_seconds(whole.count());
    time.set_nanos(static_cast<int>(std::chrono::nanoseconds(utc.SinceUnixEpoch() - whole).count()));
    return time;
}

}  // namespace Protocol
