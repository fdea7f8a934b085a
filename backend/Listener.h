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
#include <list>
#include <memory>
#include <string>

#include "backend/Authority.h"

namespace Backend {

// Somebody who is connected, over TLS.
class Guest : public boost::beast::ssl_stream<boost::beast::tcp_stream> {
public:
    // In the order in which they came.
    using Strangers = std::list<Guest*>;

    // A stranger at first.
    Guest(boost::asio::ip::tcp::socket socket, boost::asio::ssl::context& context,
          std::shared_ptr<Strangers> others);
    ~Guest() { Know(); }

    // What they say next, and how long it is. These two throw a `system_error` once the guest has gone.
    boost::asio::awaitable<std::size_t> Read(boost::asio::mutable_buffer into);
    boost::asio::awaitable<void> Write(boost::asio::const_buffer bytes);

    // Whoever takes longer is sent away.
    void Hurry(std::chrono::seconds patience) { next_layer().expires_after(patience); }
    // They have proved who they are, and keep their place however many come.
    void Know() { strangers->remove(this); }

    // The first words of a connection and the last. Some on this machine speak without TLS, where they may.
    boost::asio::awaitable<void> Greet(bool mayBePlain);
    boost::asio::awaitable<void> Part();

private:
    bool isPlain = false;
    std::string begun;  // what was read before that was known
    // When the servers end, guests may stay longer than their host.
    const std::shared_ptr<Strangers> strangers;
};

// Lets in whoever comes from this machine. What is spoken with them is for others to say.
class Listener {
public:
    // The guest leaves when this returns, or throws a `system_error`.
    using Talk = std::function<boost::asio::awaitable<void>(Guest& guest)>;
    enum class Speaks { TlsAlone, AlsoPlainly };

    // Any port that is free, unless one is wanted.
    Listener(boost::asio::io_context& io, Credentials credentials, Talk talk, int port = 0,
             Speaks how = Speaks::TlsAlone);
    ~Listener();

    int Port() const;

    // Nobody who is silent for longer keeps a place from others, until they have proved who they are. Where
    // more strangers come at once, those who came first have to go.
    static constexpr std::chrono::seconds patienceWithStrangers{5};
    static constexpr std::size_t mostStrangers = 200;

private:
    class Machine;
    std::shared_ptr<Machine> machine;
};

}  // namespace Backend
