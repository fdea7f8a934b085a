#pragma once

#include <utility>  // which Asio forgets

#include <boost/asio/awaitable.hpp>
#include <boost/asio/buffer.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <chrono>
#include <functional>
#include <memory>

#include "backend/Authority.h"

namespace Backend {

// Somebody who is connected, over TLS.
class Guest : public boost::beast::ssl_stream<boost::beast::tcp_stream> {
public:
    using ssl_stream::ssl_stream;

    // What they say next, and how long it is. These two throw a `system_error` once the guest has gone.
    boost::asio::awaitable<std::size_t> Read(boost::asio::mutable_buffer into);
    boost::asio::awaitable<void> Write(boost::asio::const_buffer bytes);

    // Whoever takes longer is sent away.
    void Hurry(std::chrono::seconds patience) { next_layer().expires_after(patience); }
};

// Lets in whoever comes from this machine. What is spoken with them is for others to say.
class Listener {
public:
    // The guest leaves when this returns, or throws a `system_error`.
    using Talk = std::function<boost::asio::awaitable<void>(Guest& guest)>;

    // Any port that is free, unless one is wanted.
    Listener(boost::asio::io_context& io, Credentials credentials, Talk talk, int port = 0);
    ~Listener();

    int Port() const;

    // Nobody who is silent for longer keeps a place from others, until they have proved who they are.
    static constexpr std::chrono::seconds patienceWithStrangers{5};

private:
    class Machine;
    std::shared_ptr<Machine> machine;
};

}  // namespace Backend
