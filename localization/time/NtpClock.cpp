#include "localization/time/NtpClock.h"

#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <thread>

#include "engine/core/Crypto.h"
#include "engine/core/Journal.h"

namespace Vuderaz::Services {

// Finds the address behind a name. Without a network that can take the system very long, and nothing stops
// it; so it has a thread of its own, for which nobody waits at the end of the game.
class NtpClock::Lookup {
public:
    static std::shared_ptr<Lookup> Start(const std::string& server) {
        auto lookup = std::make_shared<Lookup>();
        std::thread([lookup, server] { lookup->Run(server); }).detach();
        return lookup;
    }

    bool IsDone() const { return done; }
    // Once it is done.
    const std::string& Problem() const { return problem; }
    const sockaddr_in& Address() const { return address; }

private:
    void Run(const std::string& server) {
        const std::size_t colon = std::min(server.find(':'), server.size());
        const std::string host = server.substr(0, colon);
        const std::string port = colon == server.size() ? "123" : server.substr(colon + 1);
        const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM};
        addrinfo* found = nullptr;
        if (const int fault = getaddrinfo(host.c_str(), port.c_str(), &wanted, &found)) {
            problem = gai_strerror(fault);
        } else {
            std::memcpy(&address, found->ai_addr, sizeof(address));
            freeaddrinfo(found);
        }
        done = true;
    }

    std::string problem;
    sockaddr_in address{};
    std::atomic<bool> done = false;
};

// Hears nobody but the server that it asked.
class NtpClock::Socket {
public:
    explicit Socket(const sockaddr_in& server)
        : descriptor(::socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
        ::connect(descriptor, reinterpret_cast<const sockaddr*>(&server), sizeof(server));
        // A question of a client, in version 4. All else is for the server to fill in, but for our own time:
        // it comes back with the answer, and as a number that nobody can guess it tells whose answer that is.
        std::array<std::uint8_t, 48> question{0x23};
        std::ranges::copy(number, question.begin() + 40);
        ::send(descriptor, question.data(), question.size(), 0);
    }
    ~Socket() { ::close(descriptor); }
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    // The length of a packet that has arrived, or -1 with `errno`.
    ssize_t Receive(std::span<std::uint8_t> packet) const {
        return ::recv(descriptor, packet.data(), packet.size(), 0);
    }
    bool IsAnswer(std::span<const std::uint8_t> packet) const {
        return packet.size() >= 32 && std::ranges::equal(packet.subspan(24, 8), number);
    }

private:
    const std::array<std::uint8_t, 8> number = [] {
        std::array<std::uint8_t, 8> drawn;
        std::ranges::copy(Engine::SecretBytes(drawn.size()), drawn.begin());
        return drawn;
    }();
    int descriptor;
};

void NtpClock::Sync() {
    time.reset();
    socket.reset();
    if (servers.empty()) return;
    lastServer = (lastServer + 1) % servers.size();
    lookup = Lookup::Start(servers[lastServer]);
}

// Whoever hears how it has ended may ask other servers, and then this is gone.
std::optional<Engine::DateTime> NtpClock::GetServerTime() {
    if (lookup && lookup->IsDone()) {
        const std::shared_ptr<Lookup> found = std::move(lookup);
        if (!found->Problem().empty()) {
            Fail("Exception occurred acquiring NTP server: " + found->Problem());
            return std::nullopt;
        }
        socket = std::make_shared<Socket>(found->Address());
    }
    if (!socket) return time;
    std::array<std::uint8_t, 512> packet{};
    const ssize_t length = socket->Receive(packet);
    if (length < 0 && (errno == EAGAIN || errno == EINTR)) return std::nullopt;
    // Somebody else would like to set the time. The server may still answer.
    if (length >= 0 && !socket->IsAnswer(std::span(packet).first(static_cast<std::size_t>(length))))
        return std::nullopt;
    const std::string problem = length < 0 ? std::strerror(errno) : "this is no time";
    socket.reset();
    if (length >= 0) time = ReadAnswer(std::span(packet).first(static_cast<std::size_t>(length)));
    const std::optional<Engine::DateTime> answer = time;
    if (answer) {
        OnFinishSync({true});
    } else {
        Fail("[SafeDateTime] NtpClock - error while getting remote clock: " + problem);
    }
    return answer;
}

std::optional<Engine::DateTime> NtpClock::ReadAnswer(std::span<const std::uint8_t> packet) {
    if (packet.size() < 48) return std::nullopt;
    const int mode = packet[0] & 7;
    const int stratum = packet[1];
    constexpr int server = 4, farthest = 15;
    if (mode != server || stratum < 1 || stratum > farthest) return std::nullopt;

    const auto number = [packet](std::size_t at) {
        return std::uint64_t(packet[at]) << 24 | packet[at + 1] << 16 | packet[at + 2] << 8 | packet[at + 3];
    };
    std::uint64_t seconds = number(40);
    const std::uint64_t fraction = number(44);
    if (seconds == 0) return std::nullopt;
    // Seconds since 1900 don't fit any more from 2036 on, when they begin again at 0.
    constexpr std::uint64_t era = std::uint64_t(1) << 32;
    if (seconds < era / 2) seconds += era;
    const std::chrono::milliseconds since1900(seconds * 1000 + fraction * 1000 / era);
    return Engine::DateTime::FromDate(1900, 1, 1) + since1900;
}

}  // namespace Vuderaz::Services
