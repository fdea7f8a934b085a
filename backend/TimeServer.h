#pragma once

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/udp.hpp>

namespace Backend {

// Tells the time by the simple form of the network time protocol, to this machine alone.
class TimeServer {
public:
    explicit TimeServer(boost::asio::io_context& io, int port = 0);

    int Port() const { return socket.local_endpoint().port(); }

private:
    void Listen();

    boost::asio::ip::udp::socket socket;
    boost::asio::ip::udp::endpoint asking;
    std::array<std::uint8_t, 48> packet{};
};

}  // namespace Backend
