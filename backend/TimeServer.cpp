/*
 * Answers time requests over UDP on the loopback address, one after the other. Listen waits for a
 * packet; its handler turns that packet into the answer within the same buffer, sends it and
 * listens again. Buffer and sender's address serve both steps, so the next receive may begin only
 * after sending.
 */
#include "backend/TimeServer.h"

#include <boost/asio/buffer.hpp>
#include <span>

#include "engine/core/Clock.h"

namespace Backend {
namespace {

namespace asio = boost::asio;
using asio::ip::udp;

constexpr int client = 3, server = 4;

// Seconds since 1900, which begin again at 0 in 2036, and their fraction.
void WriteTime(std::span<std::uint8_t, 8> place) {
    const Engine::TimeSpan since1900 =
        Engine::Clock::Current().UtcNow() - Engine::DateTime::FromDate(1900, 1, 1);
    // Rounding down keeps the rest from being negative. Half a second leaves 5,000,000 ticks,
    // which shifted by 32 bits and divided by 10,000,000 make 2^31, half of the fraction's range.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(since1900);
    const std::uint64_t fraction =
        (static_cast<std::uint64_t>((since1900 - seconds).count()) << 32) / 10'000'000;
    const std::uint64_t time = static_cast<std::uint64_t>(seconds.count()) << 32 | fraction;
    // The highest byte goes first, as the protocol wants it.
    for (int i = 0; i < 8; ++i) place[i] = static_cast<std::uint8_t>(time >> (56 - 8 * i));
}

}  // namespace

TimeServer::TimeServer(asio::io_context& io, int port)
    : socket(io, {asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)}) {
    Listen();
}

void TimeServer::Listen() {
    socket.async_receive_from(asio::buffer(packet), asking,
                              [this](boost::system::error_code error, std::size_t size) {
                                  // The socket was closed, perhaps along with this object, so
                                  // nothing of it may be touched any more.
                                  if (error == asio::error::operation_aborted) return;
                                  if (!error && size == packet.size() && (packet[0] & 7) == client) {
                                      const std::span<std::uint8_t, 48> all(packet);
                                      // Keeps the version and changes the mode: 0x23 becomes 0x24.
                                      packet[0] = static_cast<std::uint8_t>((packet[0] & 0x38) | server);
                                      packet[1] = 1;  // it has its time from nobody else
                                      // What the client sent as its own time comes back, so that it knows its
                                      // answer again.
                                      std::ranges::copy(all.subspan<40, 8>(), all.begin() + 24);
                                      WriteTime(all.subspan<32, 8>());
                                      // Overwrites the time that the client sent, so the copy
                                      // above has to come first.
                                      WriteTime(all.subspan<40, 8>());
                                      boost::system::error_code ignored;
                                      socket.send_to(asio::buffer(packet), asking, 0, ignored);
                                  }
                                  Listen();
                              });
}

}  // namespace Backend
